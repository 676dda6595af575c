#pragma once
#include "game/battle/characters/animation/AnimationID.h"
#include "game/data/DataTypes.h"

class BscFrameData;
class CharController;
class CustomBscPoseAnimation;
class FightEffect;
class FightSkill;
class Grid;

/// One pose model; see `CustomBscPoseManager`. It hands the events of its take to its caster.
class CustomBscPoseController : public Component {
public:
    void Init(const FightEffect& effect);
    void InitModel(const FightEffect& effect);
    /// One with a visible model keeps the way that it faces.
    void SetForward(Vec3 direction);
    /// Takes the cell under it, and begins its time anew.
    void Reset();
    void Play();
    void Stop();

    bool IsPlaying() const { return object().isActive(); }
    /// Whether it may serve that caster for that effect.
    bool IsOf(int effect, int caster) const { return effectID == effect && ownerInstanceID == caster && !hasOwnerLeft; }
    /// Seconds of battle time; 0 or less for no limit.
    float pLifeTimeLimit() const { return _pLifeTimeLimit; }
    void SetLifeTimeLimit(float limitSeconds);
    bool IsAttackDone() const;
    bool IsOwnerDead() const;
    bool HaveSummonEvent(CampType camp) const;

    void OnEventAttackPoint_(BscFrameData& event);
    void OnEventFlyItem_(BscFrameData& event);
    void OnPreEventAttackPoint_(BscFrameData& event);
    void OnMotionEnd_(AnimationID ended, AnimationID next);

    Ref<Grid> grid;
    /// Nothing when the effect names none.
    Ref<SceneObject> model;
    Ref<CustomBscPoseAnimation> animation;
    Ref<FightSkill> fSkill;
    int effectID = 0, ownerInstanceID = 0;
    /// The caster's body has gone back to its pool, and may by now be somebody else.
    bool hasOwnerLeft = false;

private:
    static const Type description;

    void update() override;
    Ref<CharController> Caster() const;
    /// Where its blows and projectiles start.
    SceneObject& Origin() const;

    bool isUseOwnerTrans = false;
    /// The blows since the take last began.
    int attackCount = 0;
    float lifeTime = 0, _pLifeTimeLimit = 0;
};
