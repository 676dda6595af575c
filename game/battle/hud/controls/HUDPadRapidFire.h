#pragma once
#include "game/battle/hud/controls/HUDButton.h"

class FightSkill;
class PCController;

/// The attack, a skill or the dodge. It repeats while it is held, and in every frame reads from the player's hero the
/// cooldown, the arrows, and whether the skill can be paid for.
///
/// The icon is there twice: grey behind, and in front as the fill that grows while the cooldown passes. A skill that
/// starts a chain has two glows: red while its buff lasts, cyan once its cooldown has been cut short.
class HUDPadRapidFire : public HUDButton {
public:
    static constexpr int AttackIndex = 0, DodgeIndex = 4;

    /// 1 to 3 are the skills.
    void Initialize(const Ref<Panel>& panel, int index);
    /// Without a skill the button is left empty.
    void ResetSkillIcon(const Ref<FightSkill>& skill, const Ref<PCController>& hero, bool newHave700);
    bool isPlayingThisSkill() const;

    /// The vote of the HUD as a whole.
    Ref<HUDButtonComponents> GetSceneEnabling() const { return sceneEnabling; }
    void SceneToggleButtonEnabled(bool yes);
    void SceneToggleButtonVisable(bool yes);

    void SetSkillEffect_Red(bool yes);
    void SetSkillEffect_Cyan(bool yes);

    /// The first child of `ArrowLabel` marks a full quiver.
    Ref<Label> pCDLabel, ArrowLabel;
    /// The red glow and the cyan one.
    Ref<SceneObject> skillEffect_yellow, skillEffect_blue;

private:
    static const Type description;

    bool IsSkill() const { return skillIndex > AttackIndex && skillIndex < DodgeIndex; }
    /// The hero whose cooldown and arrows it shows; nothing for the attack, and while the HUD has put it away.
    Ref<PCController> WatchedHero() const;
    bool CarriesSkillBuff() const;

    void UpdateCD();
    void UpdateSkillCD();
    void Update700LiftTime();
    void UpdateArrow();
    void UpdateSkillPoint();

    /// True when that has changed the frame.
    bool ShowArrowSocket(bool shown);
    void ChangeSpriteForArrow();
    void FindLongestBuff();
    void ShowIcon(const std::string& icon, std::string_view atlasPath);
    void SetSlider();

    Ref<SceneObject> arrowMaxEffect;
    Ref<Slider> pCDSlider;
    Ref<HUDButtonComponents> skillEnabling, sceneEnabling;
    Ref<HUDButtonCD> cdComponent;
    Ref<HUDButtonNumber> arrowComponent;
    Ref<FightSkill> currskill;
    int skillIndex = -1;
    bool hasArrowSocket = false;

    bool cding = false;
    /// The seconds that were left in the frame before.
    float currentCDTimer = 0;

    bool have700 = false, _skillEffect_red = false, _skillEffect_cyan = false;
    /// The skill's longest buff, its seconds, and the battle time until which it is known to last.
    int skillEffectID = -1;
    float currentSkillLifeTime = 0;
    double currentSkillLifeTimer = -1;
};
