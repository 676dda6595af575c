#include "game/ui/screens/store/IapRecordsDialog.h"

#include "engine/device/Device.h"
#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/player/Player.h"
#include "game/session/Prompts.h"
#include "game/ui/screens/store/StorePrompts.h"
#include "game/ui/screens/store/UIIAP.h"

DESCRIBE(IapRecordsDialog, Lb_GemNum, Lb_GemFreeNum, Btn_Probability, Btn_Recovery)

void IapRecordsDialog::Initialize() {
    Btn_Probability->onClick += {this, [] { Device::openUrl(TheTables().GetSetting("URLProbabilityText")); }};
    Btn_Recovery->onClick += Recover;
    Btn_Recovery->object().setActive(TheTables().IsVersionEnable(VersionControl::IapRecordsDialogBtn));
    ThePlayer().fnUpdateUI += {this, &IapRecordsDialog::RefreshUI};
    RefreshUI();
}

void IapRecordsDialog::RefreshUI() {
    Lb_GemNum->setText(concat(Translations::text("UI560005"), ThePlayer().GemRecharge()));
    Lb_GemFreeNum->setText(concat(Translations::text("UI560006"), ThePlayer().GemFree()));
}

void IapRecordsDialog::Recover() {
    if (PendingReceipts(IAPType::IAP).NextPending() != 0) StorePrompts::OpenTab(UIIAP::gems);
    else if (PendingReceipts(IAPType::GiftIAP).NextPending() != 0) StorePrompts::OpenTab(UIIAP::limitedGifts);
    else TellWithButton(Translations::text("UI20698"), Translations::text("UI560004"));
}
