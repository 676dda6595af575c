#include "game/model/player/ChangeNameManager.h"

#include "engine/widgets/Translations.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/model/player/MainPlayer.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/InputDialog.h"

void ChangeNameManager::ChangeName(const Action& onNamed) {
    if (MainPlayer::Instance()->ReNameCount() != 0) return onNamed.callIfSet();

    // The dialog may have to wait for its turn.
    const auto setUp = [this](InputDialog& dialog) {
        constexpr int fieldLength = 18;
        inputdialog = &dialog;
        dialog.KeepOpenOnOK();
        dialog.SetCharacterLimit(fieldLength);
    };
    CUIManager::Instance()->ShowStartRenameInputDialog("", "", Translations::text("UI30012"), "",
                                                       {this, [this, onNamed] { Confirm(onNamed); }}, {this, setUp});
}

int ChangeNameManager::LongestName() {
    constexpr int usualLength = 16;
    const int length = CommonData::Instance()->GetSettingInt("ReNameLong");
    return length > 0 ? length : usualLength;
}

void ChangeNameManager::Confirm(const Action& onNamed) {
    CUIManager& windows = *CUIManager::Instance();
    const std::string name = inputdialog->EnteredText();
    if (unitCount(name) > LongestName()) windows.ShowAlertMessage(FillText("UI30017", {{"%amount", LongestName()}}));
    else if (CommonData::Instance()->checkBanTextName(name)) windows.ShowAlertMessage(Translations::text("UI30020"));
    else
        windows.ShowDialogForReName("", "", "", FillText("UI570001", {{"%name", name}}),
                                    {this, [this, name, onNamed] { Submit(name, onNamed); }});
}

void ChangeNameManager::Submit(const std::string& name, const Action& onNamed) {
    const auto finish = [this, onNamed] {
        if (inputdialog) inputdialog->OnClose();
        onNamed.callIfSet();
    };
    MainPlayer::Instance()->Rename(name, {this, finish}, MainPlayer::NameKind::first);
}
