#pragma once
#include "game/ui/framework/CUIWindow.h"

class UINumberAnimation;

/// Shows what a new level of team power gives each hero, beside what the last one gave.
class UITeamPowerLevelUp : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/UITeamPowerLevelUp";

    /// `onFinished` runs when the player closes it, in whichever way.
    void Init(int newlevel, const Action& onFinished);
    void PlayNumber();

    Ref<UINumberAnimation> m_PowerAnimation;
    Ref<Label> m_AddPower, m_OldLevel, m_NewLevel;
    /// Strength, agility, intelligence and vitality.
    List<Ref<Label>> m_OldBonuses, m_NewBonuses;
    Ref<Button> m_Button;

private:
    static const Type description;

    int m_iOldPower = 0, m_iNewPower = 0;
};
