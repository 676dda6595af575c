#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/battle/hud/dialogs/IDialog.h"
#include "game/foundation/Engine.h"

class HUDFightingButton;
class HUDRecheckQuitGame;
class Hero;
class UIOption;
namespace engine {
class Texture;
}
namespace FightingBehavior {
class ARAM;
}

/// The pause dialog of the lane mode: both teams with their kills and deaths, the scores and the towers. The rules
/// keep those numbers up to date. Only in a story level does the battle stand still behind it.
class HUDARAMDialog : public Component, public IDialog {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/HUD_ARAM_PauseDialog";

    /// The row of one hero.
    class ARAM_HeroState : public FieldGroup {
    public:
        /// Without a hero the row is hidden.
        void Initialize(const Ref<Hero>& hero, const Ref<Texture>& heroIcon);
        void SetTexture(const Ref<Texture>& heroIcon);
        void SetKillCount(int count);
        void SetDeadCount(int count);
        bool Active() const { return HeroGameObject && HeroGameObject->isSwitchedOn(); }

        Ref<SceneObject> HeroGameObject;
        Ref<Picture> HeroIcon;
        Ref<Sprite> HeroDefaultIcon, HeroMask, HeroStars;
        Ref<Label> HeroName, LVLabel, KillCountLabel, DeadCountLabel;
        int KillCount = 0, DeadCount = 0;

    private:
        static const Type description;
    };

    void Initialize(const Ref<FightingBehavior::ARAM>& rules, const Ref<Panel>& parentPanel);
    void SetScore(int lScore, int rScore, int lTowerScore, int rTowerScore);
    void SetKillDeadCount(int LTKill, int LTDead, int LBKill, int LBDead, int RTKill, int RTDead, int RBKill,
                          int RBDead, int LBKill2, int LBDead2, int RBKill2, int RBDead2);
    void OnContinueClick() override;
    void OnSurrender();
    void OnOptionBtn();
    void OnBackBtn();
    /// Sets `LevelARAM`.
    static void LevelARAMCheck();
    /// Those whose id begins with a 6.
    static bool IsStoryLevel(int levelID);

    /// The battle is a story level.
    static inline bool LevelARAM = false;

    /// Its body, which makes way for the options and for the question before giving up.
    Ref<SceneObject> Dialog;
    Ref<HUDRecheckQuitGame> recheckQuit;
    Ref<Label> LScore, RScore, LTowerScore, RTowerScore;
    Ref<HUDFightingButton> OptionBtn, SurrenderBtn, ContinueBtn;
    /// The player's team on the left and the enemy's on the right, from the top.
    Ref<ARAM_HeroState> LT, LB, LB2, RT, RB, RB2;
    /// In the frame in which it is shown, when the pause key is still the one that has opened it.
    bool isEnabling = false;

private:
    static const Type description;

    void whenEnabled() override { isEnabling = true; }
    void update() override;

    Ref<UIOption> uiOption;
};
