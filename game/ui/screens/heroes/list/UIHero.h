#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class CUIHint;
class Hero;
class UIHeroIcon;

/// A hero as a row, with its souls and its rank-up slots: the compact form of a `UIHeroCard`, for a list that runs
/// downward.
class UIHero : public Component {
public:
    enum class EType { eNormal, eNotHave, eSummon, eHide };
    static constexpr std::string_view Path = "UILocal/Prefabs/Hero/UIHero";

    void Init(const Ref<Hero>& hero, EType type, const Action& onClick);
    void Refresh();
    void EnableSound() { SwitchSound(true); }
    void DisableSound() { SwitchSound(false); }

    Ref<UIHeroIcon> m_Icon;
    Ref<Sprite> m_AttrIcon, m_Bar;
    Ref<Label> m_NameText, m_BarValue;
    /// Each has the children "Icon", "BK" and "Plus".
    List<Ref<SceneObject>> m_Equipments;
    Ref<CUIHint> m_Hint;

private:
    static const Type description;

    void OnClick();
    void SwitchSound(bool on);
    void ShowSouls(const Hero& hero);
    void ShowSlot(const Hero& hero, int index);

    int m_HeroID = 0;
    EType m_Type = EType::eNormal;
    Action m_fnClick;
};
