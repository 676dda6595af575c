#pragma once
#include "game/ui/framework/CUIWindow.h"

class LanguageButton;

/// Offers the build's languages. A choice acts at once, and closes it.
class UILanguageSelector : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UILanguageSelector";

    void Initialize() override;
    void LanguageChange(const std::string& code, Ref<LanguageButton> button);

    /// Runs after the choice of another language than the present one.
    Action onChanged;

    Ref<GridLayout> gridPanel;

private:
    static const Type description;

    Ref<LanguageButton> currentButton;
};
