#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class CUIHint;
class UIHeroView;

/// The hero list's panel of team power. The power of all heroes together fills a bar, and each full bar is a level that
/// the player can claim, which strengthens them all.
class UIHeroTeamPower : public Component {
public:
    void Refresh();

    Ref<UIHeroView> m_MainUI;
    Ref<Label> m_Level, m_Exp, m_PowerTitle, m_Power;
    Ref<Sprite> m_ExpBar;
    Ref<Button> m_LevelUpButton;
    Ref<CUIHint> m_Hint;

private:
    static const Type description;

    void whenStarted() override;

    void ClaimLevel();
    void PresentLevel();
};
