#include "game/ui/screens/guild/drops/UIGuildGiftDetail.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/session/Prompts.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/framework/lists/EntryList.h"
#include "game/ui/screens/guild/GuildWidgets.h"
#include "game/ui/screens/guild/drops/UIGuildGiftAssignList.h"

DESCRIBE(UIGuildGiftDetail, Cell, _item_Name, _count, _rank, _wrapcontent, _cutline_Btn, _haveRequest_Btn,
         _notRequest_Btn, ("private"), opener)

void UIGuildGiftDetail::SettingUI(const GuildDrop& drop) {
    const int place = drop.PlaceOf(ThePlayer().AccountID());
    const std::string& itemID = drop.ItemID;
    _item_Name->setText(ShowDrop(*Cell, itemID));
    _count->setText(FillText("UI20766", {{"%number", drop.Count}}));
    _rank->setText(place == 0 ? "" : FillText("UI20770", {{"%number", place}}));
    _cutline_Btn->object().setActive(place > 0);
    _haveRequest_Btn->object().setActive(place > 0);
    _notRequest_Btn->object().setActive(place == 0);
    _cutline_Btn->onClick.set({this, [this, itemID, place] { CutLine(itemID, place); }});
    _haveRequest_Btn->onClick.set({this, [this, itemID] { Leave(itemID); }});
    _notRequest_Btn->onClick.set({this, [this, itemID] { Apply(itemID); }});
    _wrapcontent->Show<UIGuildGiftAssignListItem>(
        drop.queue, [drop](auto& row, std::int64_t account) { row.SettingUI(account, drop.PlaceOf(account)); });
}

void UIGuildGiftDetail::OnDropChanged(const GuildDrop& drop) {
    if (drop.ItemID == Cell->m_item->ID) SettingUI(drop);
    if (opener) opener->OnDropChanged(drop);
}

void UIGuildGiftDetail::OnOutdated() {
    OnClose();
    if (opener) opener->OnOutdated();
}

void UIGuildGiftDetail::CutLine(const std::string& itemID, int place) {
    if (place == 1) return TheWindows().ShowAlertKey("UI20805");
    const int price = GuildDrops::JumpPrice(place);
    const auto jump = [this, itemID, price] {
        if (CUIManager::CheckPrice(CurrencyType::Coin, price))
            GuildDrops::JumpQueue(itemID, {this, &UIGuildGiftDetail::OnDropChanged},
                                  {this, &UIGuildGiftDetail::OnOutdated}, WhileConnecting());
    };
    Ask(FillText("UI20775", {{"%cost", price}}), {this, jump});
}
