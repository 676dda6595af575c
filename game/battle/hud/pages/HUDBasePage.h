#pragma once
#include "game/battle/hud/pages/HUDPage.h"

class HUDAramUI;
class HUDCombo;
class HUDDamage;
class HUDScreen;
namespace engine {
class ClipPlayer;
}

/// The lowest page: the bars and numbers that belong to the world, the combo counter, and the banners before a fight.
class HUDBasePage : public HUDPage {
public:
    using HUDPage::Show;

    std::string Name() const override { return "HUDBasePage"; }
    void Show(SceneObject& topPage) override;

    /// Plays the banner that starts the fight; `IsSShowFightStart` holds until it has gone.
    void ShowFightStart();
    /// Readies the banner with the stage's name, and hands out its parts. Nothing when there is none.
    Ref<SceneObject> ShowBeforeShow(Ref<ClipPlayer>& animation, Ref<Sprite>& background);
    /// Destroys that banner.
    void PopBeforeShow();

    /// Does nothing in the arena.
    void ShowCombo();
    void PlusCombo(int number);
    int GetComboValue() const;

    // The lane mode's choice of skills
    void ShowChooseBuff(int skillIDA, int skillIDB);
    void EnemyChooseBuff(int skillID);

    Ref<SceneObject> HUD_ComboTip, BeforeShow;
    Ref<HUDCombo> HUD_Combo;
    Ref<HUDDamage> HUD_Damage;
    Ref<HUDScreen> HUD_Screen;
    Ref<HUDAramUI> HUD_AramUI;
    bool IsSShowFightStart = false;

private:
    static const Type description;

    void BuildScreenLayer();
    Routine PlayFightStart(Ref<SceneObject> banner);
};
