#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// One button of the language chooser.
class LanguageButton : public Component {
public:
    using CallBack = Callback<void(const std::string& language, Ref<LanguageButton> button)>;

    /// Shows the language's name and flag, unselected.
    void init(std::string languageCode, CallBack callBack);
    /// Whether it looks selected.
    bool State() const;
    void SetState(bool selected);

    Ref<Label> label;
    /// The flag, with what lies behind it.
    Ref<Sprite> sprite, background, shadow;
    Ref<Sprite> buttonSprite;

private:
    static const Type description;

    void OnClick() { callback.callIfSet(language, this); }

    CallBack callback;
    std::string language;
};
