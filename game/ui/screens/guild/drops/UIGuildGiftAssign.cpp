#include "game/ui/screens/guild/drops/UIGuildGiftAssign.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/model/messages/MailBadges.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/items/ItemSlot.h"
#include "game/ui/framework/lists/EntryList.h"
#include "game/ui/screens/guild/GuildWidgets.h"
#include "game/ui/screens/guild/drops/UIGuildGiftAssignList.h"

DESCRIBE(UIGuildGiftAssignItemChip, _item_Clone, _item_Name, _assign_Count, _assign_Btn)
DESCRIBE(UIGuildGiftAssign, _grid)

void UIGuildGiftAssignItemChip::SettingUI(const GuildDrop& drop, const Action& onChosen) {
    _item_Name->setText(ShowDrop(*_item_Clone, drop.ItemID));
    _assign_Count->setText(FillText("UI20759", {{"%number", drop.queue.size()}}));
    _assign_Btn->onClick.set(onChosen);
}

void UIGuildGiftAssign::SetData(const ValueList& drops, const ValueList& records) {
    _grid->Show<UIGuildGiftAssignItemChip>(
        GuildDrop::ReadAll(drops), [this, records](auto& row, const GuildDrop& drop) {
            row.SettingUI(drop, {this, [this, drop, records] { ChooseMember(drop, records); }});
        });
}

void UIGuildGiftAssign::ChooseMember(const GuildDrop& drop, const ValueList& records) {
    const auto members = TheWindows().ShowWindow<UIGuildGiftAssignList>(ShowWindowParam::ePage);
    if (!members) return;
    members->SettingUI(records, drop);
    members->_onAssign = {this, &UIGuildGiftAssign::OnAssigned};
    members->_onGone = {this, &CUIWindow::OnClose};
}

// The drop goes out by mail, and may be the player's own.
void UIGuildGiftAssign::OnAssigned() {
    ReloadMailBadges();
    onClose += [] { TheWindows().ShowAlertKey("UI20756"); };
    OnClose();
}
