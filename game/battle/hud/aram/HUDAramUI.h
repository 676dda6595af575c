#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/battle/characters/actors/ActorTypes.h"

/// The lane mode's offer of two buffs, of which the player taps one; and the rows of what each side has chosen.
class HUDAramUI : public Component {
public:
    /// The ids are rows of the table AramSkill. The caller shows `selectSkillUI`.
    void ShowSkill(int skillA, int skillB);
    /// For the player's camp or the enemy's.
    void AddSkillToGrid(CampType team, int skillID);
    void SkillUpParticle(const Ref<SceneObject>& parent);
    /// Puts the two buttons at the upper left of the screen.
    void SetPos();
    /// In a second, unless a new offer comes first.
    void CloseUI() { callAfter("CloseNow", 1); }
    void CloseNow();

    Ref<SceneObject> selectSkillUI;
    Ref<Button> skillButtonA, skillButtonB;
    Ref<Sprite> skillSpriteA, skillSpriteB;
    Ref<Label> skillNameA, skillNameB, skillinfoA, skillinfoB;
    Ref<GridLayout> pcSkillGrid, enemySkillGrid;
    /// A sprite, switched off.
    Ref<SceneObject> iconPrefab;

private:
    static const Type description;

    void whenCreated() override;

    void Choose(int skillID, Sprite& icon);
    void ShrinkOffer();
    void ScaleOffer(float scale, float seconds);
    /// Whether the fight behind the cards shows through them.
    void FadeInTheWay(bool yes);

    int tempSkillA = 0, tempSkillB = 0;
    /// No offer is open.
    bool isClickSkill = true;
};
