#include "game/ui/screens/heroes/UIHeroIcon.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/ReadAssetFile.h"
#include "game/audio/GameSoundManager.h"
#include "game/fx/effects/interface/ParticleCollector.h"
#include "game/model/heroes/Hero.h"
#include "game/ui/framework/WindowParts.h"
#include "game/ui/framework/controls/UIButtonSoundPlayer.h"
#include "game/ui/framework/hints/CUIHint.h"
#include "game/ui/screens/heroes/HeroViews.h"

DESCRIBE(UIHeroIcon, m_Icon, m_Frame, m_LVB, m_Star, m_LV, ("optional"), m_Select, m_SelectSprite, m_HPBar, m_MPBar,
         m_UCBar, m_MercenaryIcon, m_Wing, m_SelectLabel, m_Button, m_Hint, ("private"), m_iHeroID, m_iWing, m_Type,
         m_SelectText, m_bShowMercenary, m_fnSwitch, m_fnClick)

namespace {

constexpr float heroLevelUpSeconds = 2;

} // namespace

void UIHeroIcon::Init(const Ref<Hero>& hero, const Action& onClick, Type type) {
    if (!hero) return SetType(Type::eHide);
    Init(hero->SkinID(), hero->m_iRank, hero->m_iLevel, hero->m_iStar, hero->m_iNowWing, onClick, type);
}

void UIHeroIcon::Init(const Action& onClick) { Init(0, 1, 1, 0, 0, onClick, Type::eEmpty); }

void UIHeroIcon::Init(int id, int rank, int level, int star, int wing, const Action& onClick, Type type) {
    ChangeHero(id, rank, level, star, wing);
    SetType(type);
    if (!m_Button) m_Button = object().get<Button>();
    if (onClick) m_fnClick = onClick;
    if (m_Button) m_Button->onClick.set({this, &UIHeroIcon::OnClick});
}

void UIHeroIcon::ChangeHero(const Hero& hero) {
    ChangeHero(hero.SkinID(), hero.m_iRank, hero.m_iLevel, hero.m_iStar, hero.m_iNowWing);
}

void UIHeroIcon::ChangeHero(int id, int /*rank*/, int level, int star, int wing) {
    m_iHeroID = id;
    m_iWing = wing;
    HeroViews::ShowHead(*m_Icon, id);
    m_Frame->setSprite(Hero::GetHeroStarTextureName(star));
    SetLevel(level);
    // The star is tiled, so the row's width says how many there are.
    m_Star->setSprite(Hero::GetHeroStarSpriteName(star));
    m_Star->setWidth(static_cast<float>(Hero::StarCount(star)) * m_Star->imageSize().x);
}

void UIHeroIcon::SetType(Type type) {
    m_Type = type;
    RefreshType();
}

void UIHeroIcon::RefreshType() {
    using enum Type;
    const bool isBare = m_Type == eEmpty || m_Type == eGray;
    for (const Ref<SceneObject>& child : object().children()) child->setActive(true);
    SetShown(m_LV, !isBare && m_Type != eBlock);
    SetShown(m_LVB, !isBare && m_Type != eBlock);
    SetShown(m_Wing, m_iWing != 0 && (m_Type == eNormal || m_Type == eSelect || m_Type == eGray));
    SetShown(m_MercenaryIcon, m_bShowMercenary && m_Type != eHide);

    if (isBare) m_Star->setWidth(0);
    if (m_Type == eEmpty) m_Frame->setSprite("iconframe_1_1");
    if (m_Type == eEmpty || m_Type == eHide) m_Icon->setTexture(nullptr);
    if (m_Type == eHide) HideAllButPicture();
    m_Icon->setShader(m_Type == eGray ? Widget::grayShader : Widget::plainShader);
    if (m_Select) m_Select->setActive(m_Type == eSelect);
    SetSelectText(m_SelectText);
}

void UIHeroIcon::HideAllButPicture() {
    for (const Ref<SceneObject>& child : object().children())
        if (child->name != "Icon") child->setActive(false);
    if (m_Hint) m_Hint->SetActiveType(false);
}

void UIHeroIcon::OnClick() { Action(m_fnSwitch ? m_fnSwitch : m_fnClick).callIfSet(); }

void UIHeroIcon::SwitchSound(bool on) {
    if (const Ref<UIButtonSoundPlayer> sound = object().get<UIButtonSoundPlayer>()) sound->setEnabled(on);
}

void UIHeroIcon::SetSelectText(std::string text) {
    m_SelectText = std::move(text);
    if (!m_SelectLabel || !m_SelectSprite) return;
    SetShown(m_SelectSprite, m_SelectText.empty());
    SetShown(m_SelectLabel, !m_SelectText.empty());
    m_SelectLabel->setText(m_SelectText);
}

void UIHeroIcon::SetMercenary(bool isMercenary) {
    m_bShowMercenary = isMercenary;
    SetShown(m_MercenaryIcon, isMercenary);
}

void UIHeroIcon::SetTweenAlpha(float from, float to, float seconds) {
    for (const Ref<SceneObject>& child : object().children()) {
        const Ref<AlphaTween> fade = child->getOrAdd<AlphaTween>();
        fade->from = from;
        fade->to = to;
        fade->durationSeconds = seconds;
        fade->restart();
    }
}

void UIHeroIcon::SetLevel(int level) { m_LV->setText(concat(level)); }

void UIHeroIcon::AddLevel(int amount) { SetLevel(parseInt(m_LV->text()).value_or(0) + amount); }

void UIHeroIcon::SetBar(float hp, float mp, float uc) {
    for (const auto& [bar, fill] : {std::pair(m_HPBar, hp), std::pair(m_MPBar, mp), std::pair(m_UCBar, uc)}) {
        SetShown(bar, true);
        if (bar) bar->setFill(fill);
    }
}

void UIHeroIcon::PlayLevelUp(const Action& onFinished, bool checkSound) {
    constexpr std::string_view voice = "Voice_Hero_LevelUp", fanfare = "UI_HeroDate_LevelUP";
    GameSoundManager& sounds = *GameSoundManager::Instance();
    if (!checkSound || !sounds.IsPlaySoundVoice(voice)) sounds.PlaySoundVoice(voice);
    if (!checkSound || !sounds.IsPlaySoundUI(fanfare)) sounds.PlaySoundUI(fanfare);

    const Ref<SceneObject> pattern = ReadAssetFile::Load<SceneObject>("SFX/sfx_UI_LVUP");
    if (!pattern) return onFinished.callIfSet();
    const Ref<SceneObject> effect = instantiate(pattern, &object());
    if (const Ref<ParticleCollector> particles = effect->get<ParticleCollector>())
        particles->SetParticleTexture(m_Icon, 1);
    if (onFinished) run(EndLevelUp(effect, onFinished));
    else effect->destroy(heroLevelUpSeconds);
}

Routine UIHeroIcon::EndLevelUp(Ref<SceneObject> effect, Action onFinished) {
    co_await seconds(heroLevelUpSeconds);
    if (effect) effect->destroy();
    onFinished.callIfSet();
}
