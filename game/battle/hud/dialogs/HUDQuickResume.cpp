#include "game/battle/hud/dialogs/HUDQuickResume.h"

#include "engine/assets/Preferences.h"
#include "engine/widgets/Widgets.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/data/CommonData.h"
#include "game/model/player/MainPlayer.h"

DESCRIBE(HUDQuickResume, panel, uiButton, itemInfo, gemInfo, gemNotEnough, itemInfoCostLabel2, gemInfoCostLabel2,
         ("private"), eType, mainCtrl, itemID, resumeItemCost, resumeGemCost, itemResumeCount, useable)

void HUDQuickResume::Init(const Ref<ZephMainController>& battle) {
    mainCtrl = battle;
    uiButton->onClick.addOnce({this, &HUDQuickResume::OnButtonClick});
    itemID = TheTables().GetSetting("ResumeItemID");
    resumeItemCost = TheTables().GetSettingInt("ResumeItemCost");
    resumeGemCost = TheTables().GetSettingInt("ResumeGemCost");
    itemInfoCostLabel2->setText(concat("x", resumeItemCost));
    gemInfoCostLabel2->setText(concat("x", resumeGemCost));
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

void HUDQuickResume::ConditionEType() {
    const bool hasGems = static_cast<std::int64_t>(ThePlayer().Gem()) >= resumeGemCost;
    eType = HasItems() ? EType::Item : hasGems ? EType::Gem : EType::NotEnough;
}

void HUDQuickResume::Refresh() {
    itemInfo->setActive(eType == EType::Item);
    gemInfo->setActive(eType == EType::Gem);
    gemNotEnough->setActive(eType == EType::NotEnough);
    uiButton->setUsable(eType == EType::Item || eType == EType::Gem);
}

void HUDQuickResume::OnButtonClick() {
    if (!useable || eType != EType::Item || !HasItems()) return;
    ThePlayer().DeleteItem(itemID, resumeItemCost, false);
    Preferences::setInteger(ItemResumeCountKey, ++itemResumeCount);
    mainCtrl->ResumeMainPC();
}

void HUDQuickResume::DeleteSave() {
    Preferences::remove(ItemResumeCountKey);
    Preferences::remove(GemResumeCountKey);
}
