#include "game/model/player/ChangeNameManager.h"

#include "engine/widgets/text/Translations.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/foundation/text/WithoutMarkup.h"
#include "game/model/player/PlayerProfile.h"
#include "game/session/Main.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/InputDialog.h"

void ChangeNameManager::ChangeName(const Action& onNamed) {
    if (The<PlayerProfile>().ReNameCount() != 0) return onNamed.callIfSet();

    // The dialog may have to wait for its turn.
    const auto setUp = [this](InputDialog& dialog) {
        constexpr int fieldLength = 18;
        inputdialog = &dialog;
        dialog.KeepOpenOnOK();
        dialog.SetCharacterLimit(fieldLength);
        dialog.OfferWayOut(Translations::text("LSOtherAccount"),
                           [] { Main::Instance()->SwitchAccount(Main::Bindings::keep); });
    };
    TheWindows().ShowStartRenameInputDialog("", "", Translations::text("UI30012"), "",
                                            {this, [this, onNamed] { Confirm(onNamed); }}, {this, setUp});
}

int ChangeNameManager::LongestName() {
    constexpr int usualLength = 16;
    const int length = TheTables().GetSettingInt("ReNameLong");
    return length > 0 ? length : usualLength;
}

void ChangeNameManager::Confirm(const Action& onNamed) {
    CUIManager& windows = TheWindows();
    const std::string name = inputdialog->EnteredText();
    if (unitCount(name) > LongestName()) Alert(FillText("UI30017", {{"%amount", LongestName()}}));
    else if (TheTables().checkBanTextName(name)) Alert(Translations::text("UI30020"));
    else
        windows.ShowDialogForReName("", "", "", FillText("UI570001", {{"%name", WithoutMarkup(name)}}),
                                    {this, [this, name, onNamed] { Submit(name, onNamed); }});
}

void ChangeNameManager::Submit(const std::string& name, const Action& onNamed) {
    const auto finish = [this, onNamed] {
        if (inputdialog) inputdialog->OnClose();
        onNamed.callIfSet();
    };
    The<PlayerProfile>().Rename(name, {this, finish}, PlayerProfile::NameKind::first);
}
