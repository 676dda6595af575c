#include "game/ui/screens/menu/options/UILanguageSelector.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/LanguageButton.h"
#include "game/data/CommonData.h"
#include "game/platform/MovieManager.h"
#include "game/session/Main.h"
#include "game/ui/framework/CUIManager.h"

DESCRIBE(UILanguageSelector, gridPanel, ("private"), onChanged, currentButton)

void UILanguageSelector::Initialize() {
    for (const std::string& code : Main::Instance()->LanguageList()) {
        if (!TheTables().mLanguageProfile.HasKey(code)) continue;
        const auto button = instantiate("UILocal/Prefabs/LanguageButton", &gridPanel->object())->get<LanguageButton>();
        button->object().name = code;
        button->init(code, {this, &UILanguageSelector::LanguageChange});
        if (code != Translations::language()) continue;
        button->SetState(true);
        currentButton = button;
    }
    gridPanel->arrange();
}

void UILanguageSelector::LanguageChange(const std::string& code, Ref<LanguageButton> button) {
    const auto change = [this, code, button] {
        const std::string before = Translations::language();
        Main::Instance()->SwitchLanguage(code);
        Main::SettleLanguage();
        TheWindows().RefreshAllWindows();
        if (isDestroyed()) return;
        if (currentButton) currentButton->SetState(false);
        currentButton = button;
        button->SetState(true);
        const Action then = onChanged;
        OnClose();
        if (Translations::language() != before) then.callIfSet();
    };
    MovieManager::Instance()->StopAction({this, change});
}
