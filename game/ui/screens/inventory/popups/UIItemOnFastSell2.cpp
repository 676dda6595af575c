#include "game/ui/screens/inventory/popups/UIItemOnFastSell2.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/audio/GameSoundManager.h"
#include "game/model/items/Item.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/screens/inventory/ItemLooks.h"

DESCRIBE(UIItemOnFastSell2, Label_Ranks, Label_Level, Label_Count, Label_Price, Materials, Btn_OK, Btn_Cancel,
         ("private"), callback, sale, issold)

namespace {

std::string rankNamesOf(const RankChoice& ranks) {
    constexpr std::array<const char*, RankChoice::count> nameKeys{"UI4001", "UI50031", "UI50032", "UI50033"};
    List<std::string> names;
    for (int rank = 1; rank <= RankChoice::count; ++rank)
        if (ranks.Has(rank))
            names.add(concat(Item::GetRankColorString(rank), Translations::text(nameKeys[rank - 1]), "[-]"));
    return join(names, "  ");
}

} // namespace

void UIItemOnFastSell2::Initialize() {
    Btn_OK->onClick += {this, &UIItemOnFastSell2::SellItems};
    Btn_Cancel->onClick += {this, [this] { OnUndo(); }};
}

void UIItemOnFastSell2::SetData(const RankChoice& ranks, int level) {
    sale = {ranks, level};
    int pieces = 0;
    for (const Ref<Item>& stack : sale.Stacks()) pieces += stack->Amount;
    Label_Count->setText(FillText("UI50037", {{"%amount", pieces}}));
    Label_Ranks->setText(rankNamesOf(ranks));
    Label_Level->setText(FillText("UI50035", {{"%level", level}}));

    const Proceeds proceeds = sale.Value();
    Label_Price->setText(concat(proceeds.coins));
    FillRowOf(Materials, proceeds.materials, [](ItemSlot& cell, const Ref<Item>& material) { cell.SetItem(material); });
}

void UIItemOnFastSell2::SellItems() {
    const Proceeds proceeds = sale.Value();
    if (proceeds.coins == 0) return TheWindows().ShowAlertKey("UI1003");
    sale.Send(WhileConnecting({this, [this, proceeds] { OnSold(proceeds.materials); }}));
}

void UIItemOnFastSell2::OnSold(const List<Ref<Item>>& materials) {
    GameSoundManager::Instance()->PlaySoundUI("UI_ShopSell");
    issold = true;
    OnUndo();
    if (!materials.empty()) TheWindows().ShowRewardDialog("", "", materials, false);
}

bool UIItemOnFastSell2::OnUndo() {
    if (Connecting || Closing()) return true;
    OnClose();
    callback.callIfSet(issold);
    return true;
}
