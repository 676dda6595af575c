#pragma once
#include "game/battle/characters/actors/ActorTypes.h"
#include "game/battle/combat/projectiles/ProjectileClock.h"
#include "game/battle/combat/projectiles/ProjectileSettings.h"
#include "game/foundation/containers/MDictionary.h"

class CharacterAttribute;
class CharController;
class FightSkill;
class GameSFX;
class Grid;
namespace engine {
class ClipPlayer;
} // namespace engine

/// Makes the effect that carries it a projectile: an arrow, a fireball, a burning patch, a bomb.
///
/// The launcher takes the effect from its pool, places it, and calls `Init` with the motion's fly-item event. The
/// object then stays where it is and only its centre part flies, by its clip or by code. A projectile doesn't collide:
/// at the ticks of its clock it looks who is in its area, and hands those to the launcher's `Influence`, with the
/// attributes that the launcher had at the launch. It ends with its time, at a wall, or after a number of hits.
/// `ProjectileSettings` tells how the event describes all this.
class ProjectileComponent : public Component {
public:
    using HitType = ProjectileHitType;
    using CDelayFunction = ProjectileClock;

    // Flight (ProjectileComponent.cpp)

    void Init(const Ref<CharController>& owner, const Ref<BscFrameData>& event, const Ref<GameSFX>& effect);
    /// Turns it toward its target, which it chooses if need be; false when a follower has none.
    bool FollowTarget();
    /// Ends it, and lets go of the monsters that it carries.
    void PreDestroy(bool atWall);
    bool HasEnded() const { return !m_AttackEvent; }
    /// Where a caught monster hangs; may be absent.
    const Ref<SceneObject>& TGP() const { return grabPoint; }
    std::string EventClipName() const;
    /// Starts the centre's clip and its event clip again; for clip events.
    void PlayFlyItemEvent_();

    // Hits (ProjectileHits.cpp)

    /// One tick.
    void OnEventAttackPoint();
    /// Warns the AIs of the next tick.
    void OnPreEventAttackPoint_(const BscFrameData& event);
    /// Fills the list with those in an area of that size. A random follower hits nobody but its lock.
    void GetTargets(float angleOrWidth, float radiusOrHeight, const Ref<IController>& lock, ActorList& found);
    /// The opponent that is nearest to where it was launched.
    Ref<IController> GetNearTarget(const ActorList& candidates) const;
    /// Drops those that it has hit too recently.
    void RehitDelayCheck(ActorList& targets);
    /// Counts the hits, drops those beyond its limit, and ends it at that limit.
    void CheckDestroyMyself(ActorList& targets);

    // Whom to follow (ProjectileChoice.cpp). A random choice passes over the target that it has just chosen and hit.

    Ref<IController> GetFollowTargetNearest() const;
    Ref<IController> GetFollowTargetRandomly() const;
    Ref<IController> GetRandomLiveTarget(const ActorList& actors, bool& hadChoice) const;
    Ref<IController> GetRandomTargetInTowerRange(float range, bool checkAttackFirst,
                                                 std::initializer_list<const ActorList*> lists) const;

    /// The part that flies.
    Ref<SceneObject> _pCenterTransform;
    /// The clip that moves that part, if one does.
    std::string AniName;
    bool ShowAtkRange = false;

private:
    static const Type description;

    using enum ProjectileSettings::Flight;

    static constexpr int MostTargets = 64;

    void whenCreated() override;
    void update() override;
    void lateUpdate() override;

    ProjectileSettings settings() const { return ProjectileSettings(*m_bscData); }
    void StartClock();
    void Advance(float seconds);
    void LeaveClip();
    void ChooseTarget();
    void SteerToward(IController& target);
    bool IsStoppedByWalls() const;
    bool TouchesWall() const;
    static void ReleaseCaught(const Ref<SceneObject>& holder);
    void StopParticleAndDestroy(bool atWall);
    void PlayHitWallEffect_();
    void PlaySFXSound();
    Ref<GameSFX> Show(const std::string& effectName, const std::string& soundName);

    bool IsOwnerInBattle() const;
    void PickTargets(ActorList& found);
    bool MayFollow(const Ref<IController>& actor) const;
    Ref<IController> DrawInLane() const;
    Ref<IController> DrawAnywhere(bool& hadChoice) const;

    Ref<SceneObject> grabPoint;
    Ref<ClipPlayer> centerPlayer;
    /// The centre's, as the template has it.
    Quat restRotation;
    /// Its centre's emitters have been made to loop, which a follower needs.
    bool loopsParticles = false;

    Ref<GameSFX> pSFX;
    Ref<BscFrameData> m_bscData;
    Ref<CharController> m_pOwner;
    CampType m_OwnerCamp = CampType::None;
    Ref<FightSkill> fSkill;
    Ref<CharacterAttribute> _CurrentAtkAttr;
    /// The cell that it was launched from, in which no wall stops it.
    Ref<Grid> m_PCGrid;

    /// Nothing once it has ended.
    std::optional<ProjectileClock> m_AttackEvent;
    /// In game time.
    double launchTime = 0;
    float m_fRotateAngle = 0;
    /// Its clip has let go of the centre, which has taken its first turn.
    bool fliesByCode = false;
    /// Where its centre was in the last frame, and the way that it has flown since.
    Vec3 vLastAniPos, vAniForward;

    Ref<IController> m_LockTarget, m_LockTarget_old, lastHitTarget;
    int m_iDestroyHitCount = 0;
    /// From when, on the battle clock, each may be hit again.
    MExtensions::MDictionary<Ref<IController>, double> rehitDelayList{MostTargets};
    /// These only keep their room between ticks.
    ActorList tickTargets, lockCandidates;
};
