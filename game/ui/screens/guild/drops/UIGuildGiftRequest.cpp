#include "game/ui/screens/guild/drops/UIGuildGiftRequest.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/model/guild/GuildManager.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/player/growth/PlayerHeroes.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/framework/lists/EntryList.h"
#include "game/ui/screens/guild/GuildWidgets.h"
#include "game/ui/screens/guild/drops/UIGuildGiftDetail.h"

DESCRIBE(UIGuildGiftRequestChip, _myitem, _item_Name, _item_Count, _myrank, _detail_Btn, _haveRequest_Btn,
         _notRequest_Btn, _cuihint)
DESCRIBE(UIGuildGiftRequest, _wrapcontent, ("private"), _datalist, _levelID)

void UIGuildGiftRequestChip::SettingUI(const GuildDrop& drop, int levelID) {
    const int place = drop.PlaceOf(ThePlayer().AccountID());
    _item_Name->setText(ShowDrop(*_myitem, drop.ItemID));
    _item_Count->setText(concat(drop.Count > 0 ? "[B9F291]" : "", FillText("UI20766", {{"%number", drop.Count}})));
    _cuihint->setActive(!TheGuild().HasSeenDrops(levelID) &&
                        The<PlayerHeroes>().isItemBatterThenHave(*_myitem->m_item));
    _myrank->setText(place > 0            ? FillText("UI20767", {{"%rank", place}})
                     : drop.queue.empty() ? ""
                                          : FillText("UI20812", {{"%number", drop.queue.size()}}));
    _detail_Btn->object().setActive(place > 0);
    _haveRequest_Btn->object().setActive(place > 0);
    _notRequest_Btn->object().setActive(place == 0);
}

void UIGuildGiftRequest::SettingUI(const ValueList& records, int levelID) {
    _levelID = levelID;
    _datalist.clear();
    for (const std::string& itemID : GuildDrop::ItemsOf(levelID)) _datalist.add({itemID});
    for (const GuildDrop& drop : GuildDrop::ReadAll(records)) OnDropChanged(drop);
    _wrapcontent->ShowEntries(_datalist.size(), {this, &UIGuildGiftRequest::FillRow});
}

void UIGuildGiftRequest::FillRow(SceneObject& place, int index) {
    UIGuildGiftRequestChip& row = *place.get<UIGuildGiftRequestChip>();
    const GuildDrop& drop = _datalist[index];
    row.SettingUI(drop, _levelID);
    row._detail_Btn->onClick.set({this, [this, drop] { OpenDetail(drop); }});
    row._haveRequest_Btn->onClick.set({this, [this, drop] { Leave(drop.ItemID); }});
    row._notRequest_Btn->onClick.set({this, [this, drop] { Apply(drop.ItemID); }});
}

void UIGuildGiftRequest::OnDropChanged(const GuildDrop& drop) {
    if (GuildDrop* listed = _datalist.findIf([&](const GuildDrop& each) { return each.ItemID == drop.ItemID; }))
        *listed = drop;
    _wrapcontent->Refill();
}

void UIGuildGiftRequest::OpenDetail(const GuildDrop& drop) {
    const auto detail = TheWindows().ShowWindow<UIGuildGiftDetail>(ShowWindowParam::ePage);
    if (!detail) return;
    detail->SettingUI(drop);
    detail->opener = this;
}

bool UIGuildGiftRequest::OnUndo() {
    TheGuild().MarkDropsSeen(_levelID);
    return CUIWindow::OnUndo();
}
