#include "game/ui/screens/guild/office/UIGuildIconList.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/ui/framework/lists/EntryList.h"
#include "game/ui/screens/guild/GuildWidgets.h"

DESCRIBE(UIGuildIcon, _main_Btn, Crest, _lock, _cost)
DESCRIBE(UIGuildIconList, Stamina, ("private"), _rank)

namespace {

int PriceOfIcon(int id) { return TheTables().mGuildIconTable.GetValue(id, "Condition1", 0); }

} // namespace

void UIGuildIcon::_settingUI(std::string_view icon, std::string_view frame, int price, const Action& onTap) {
    Crest->Show(icon, frame);
    _lock->setActive(price > 0);
    _cost->setText(concat(price));
    _main_Btn->onClick.set(onTap);
}

void UIGuildIconList::_CreateIcon() {
    List<int> ids = TheTables().mGuildIconTable.GetIDList();
    ids.removeIf([](int id) { return PriceOfIcon(id) > 0; });
    Stamina->setActive(false);
    ShowIcons(ids);
}

void UIGuildIconList::_LoadIcon(const ValueList& owned) {
    SetOwned(owned);
    ShowIcons(TheTables().mGuildIconTable.GetIDList());
}

void UIGuildIconList::ShowIcons(const List<int>& ids) {
    _grid->ShowCells<UIGuildIcon>(ids, [this](UIGuildIcon& cell, int id) { FillCell(cell, id); });
}

void UIGuildIconList::FillCell(UIGuildIcon& cell, int id) {
    const GuildIconUse entry{id, GuildIconUse::icon};
    const std::string icon = TheTables().mGuildIconTable.GetValue(id, "IconName", "");
    const int price = IsOwned(entry) ? 0 : PriceOfIcon(id);
    const auto onTap = [=, this] { price == 0 ? Choose(icon) : SetBuyUI(entry, price, icon, _rank); };
    cell._settingUI(icon, _rank, price, {this, onTap});
}
