#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class CUIHint;
class Hero;

/// A hero as a tile of 88 units: head, frame, stars, level and marks. It shows what it is given, and knows nothing of
/// the player.
///
///     instantiate(UIHeroIcon::Path, slot)->get<UIHeroIcon>()->Init(hero, {this, &UITeam::Choose}, Type::eNormal);
class UIHeroIcon : public Component {
public:
    enum class Type {
        eNormal,
        eEmpty,  ///< only a plain frame
        eSelect, ///< with the selection mark
        eGray,   ///< without colour, level and stars
        eHide,   ///< nothing is seen
        eBlock,  ///< without the level
    };
    static constexpr std::string_view Path = "UILocal/Common/HeroIcon";

    /// No hero hides the icon. An empty action keeps the one from before.
    void Init(const Ref<Hero>& hero, const Action& onClick, Type type);
    void Init(int id, int rank, int level, int star, int wing, const Action& onClick, Type type);
    /// An empty slot.
    void Init(const Action& onClick);
    /// These keep the type and the actions. The wing's mark follows with the next `RefreshType`.
    void ChangeHero(int id, int rank, int level, int star, int wing);
    void ChangeHero(const Hero& hero);
    void SetType(Type type);
    void RefreshType();

    void AddEvent(Action onClick) { m_fnClick = std::move(onClick); }
    void ClearEvent() { m_fnClick = nullptr; }
    /// While it is set, a click runs it instead of the usual action.
    void SwitchEvent(Action onClick) { m_fnSwitch = std::move(onClick); }
    void EnableSound() { SwitchSound(true); }
    void DisableSound() { SwitchSound(false); }

    /// A text takes the place of the selection's tick.
    void SetSelectText(std::string text);
    void SetMercenary(bool isMercenary);
    void SetTweenAlpha(float from, float to, float seconds);
    void SetLevel(int level);
    void AddLevel(int amount);
    /// Health, mana and the ultra's gauge: in percent, or from 0 to 1.
    void SetBar(int hp, int mp, int uc) { SetBar(hp / 100.f, mp / 100.f, uc / 100.f); }
    void SetBar(float hp, float mp, float uc);

    /// With `checkSound`, a sound that is playing already isn't started again.
    void PlayLevelUp(const Action& onFinished, bool checkSound);
    void PlayLevelUp(bool checkSound) { PlayLevelUp({}, checkSound); }

    int m_iHeroID = 0, m_iWing = 0;
    Type m_Type = Type::eNormal;

    Ref<Picture> m_Icon;
    Ref<Sprite> m_Frame, m_LVB, m_Star;
    Ref<Label> m_LV;
    // A template may leave these out
    Ref<SceneObject> m_Select;
    Ref<Sprite> m_SelectSprite, m_HPBar, m_MPBar, m_UCBar, m_MercenaryIcon, m_Wing;
    Ref<Label> m_SelectLabel;
    Ref<Button> m_Button;
    Ref<CUIHint> m_Hint;

private:
    static const engine::Type description;

    void OnClick();
    void SwitchSound(bool on);
    void HideAllButPicture();
    Routine EndLevelUp(Ref<SceneObject> effect, Action onFinished);

    std::string m_SelectText;
    bool m_bShowMercenary = false;
    Action m_fnSwitch, m_fnClick;
};
