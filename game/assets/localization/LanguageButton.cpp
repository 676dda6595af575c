#include "game/assets/localization/LanguageButton.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"

DESCRIBE(LanguageButton, label, sprite, background, shadow, buttonSprite, OnClick, ("private"), callback, language)

namespace {

constexpr std::string_view plainLanguageSprite = "ID_button_p08a";
constexpr std::string_view selectedLanguageSprite = "ID_button_p08a_1";

} // namespace

void LanguageButton::init(std::string languageCode, CallBack callBack) {
    language = std::move(languageCode);
    callback = std::move(callBack);
    std::string name, flag;
    TheTables().GetLanguageProfile(language, name, flag);
    sprite->setSprite(flag);
    label->setText(name);
    SetState(false);
    if (!flag.empty()) return;

    for (const Ref<Sprite>& part : {sprite, background, shadow}) part->setEnabled(false);
    label->setPivot(Pivot::center);
    label->object().setLocalPosition({0, 2.3f, 0});
}

bool LanguageButton::State() const { return buttonSprite->sprite() == selectedLanguageSprite; }

void LanguageButton::SetState(bool selected) {
    buttonSprite->setSprite(selected ? selectedLanguageSprite : plainLanguageSprite);
}
