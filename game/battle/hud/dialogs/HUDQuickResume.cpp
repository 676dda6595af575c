#include "game/battle/hud/dialogs/HUDQuickResume.h"

#include "engine/assets/Preferences.h"
#include "engine/widgets/Widgets.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/data/CommonData.h"
#include "game/model/player/Player.h"

DESCRIBE(HUDQuickResume, panel, uiButton, itemInfo, itemNotEnough, itemInfoCostLabel2, ("private"), eType, mainCtrl,
         itemID, resumeItemCost, useable)

void HUDQuickResume::Init(const Ref<ZephMainController>& battle) {
    mainCtrl = battle;
    uiButton->onClick.addOnce({this, &HUDQuickResume::OnButtonClick});
    itemID = TheTables().GetSetting("ResumeItemID");
    resumeItemCost = TheTables().GetSettingInt("ResumeItemCost");
    itemInfoCostLabel2->setText(concat("x", resumeItemCost));
    ConditionEType();
    Refresh();
}

void HUDQuickResume::whenEnabled() {
    if (!mainCtrl) return;
    if (TheTables().GetSettingInt("IsResume") == 0) object().setActive(false);
    ConditionEType();
    Refresh();
}

bool HUDQuickResume::HasItems() const { return ThePlayer().GetItemAmountByID(itemID) >= resumeItemCost; }

void HUDQuickResume::ConditionEType() { eType = HasItems() ? EType::Item : EType::NotEnough; }

void HUDQuickResume::Refresh() {
    itemInfo->setActive(eType == EType::Item);
    itemNotEnough->setActive(eType == EType::NotEnough);
    uiButton->setUsable(eType == EType::Item);
}

void HUDQuickResume::OnButtonClick() {
    if (!useable || eType != EType::Item || !HasItems()) return;
    ThePlayer().DeleteItem(itemID, resumeItemCost, false);
    // The count may hold revivals of a battle whose report was refused; their items are gone too.
    Preferences::setInteger(ItemResumeCountKey, Preferences::integer(ItemResumeCountKey) + 1);
    mainCtrl->ResumeMainPC();
}

void HUDQuickResume::DeleteSave() {
    Preferences::remove(ItemResumeCountKey);
    Preferences::remove(GemResumeCountKey);
}
