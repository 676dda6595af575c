#pragma once
#include "game/battle/characters/actors/ActorTypes.h"

class BscFrameData;
class CharController;
class CustomBscPoseController;
class FightEffect;
class Grid;

/// Places the "pose models": things that a skill puts into the room to strike for its caster, such as a falling star or
/// a patch of fire. Each plays one take over and over, until its time is up or its caster dies, and its blows go
/// through the caster's `Influence`.
///
/// The effect's row says all about it: `EffectType` where it appears (see `Placement`), `StringAttr1` its take,
/// `StringAttr2` its visible model, and `StackLimit` how many may be about at once, whoever cast them. One that has
/// stopped waits switched off for its caster's next use of the effect.
class CustomBscPoseManager : public Component {
public:
    /// Distances are the effect's `Attr1`.
    enum class Placement {
        AroundTarget = 0, ///< a random monster or, for a monster's skill, the player's hero
        AroundCaster = 1,
        Anywhere = 2,
        FromCaster = 10, ///< it has no place, and strikes from wherever the caster is
        OnNearestEnemy = 11,
        FarInHitArea = 12
    };

    /// Each scene gets its own at the first call.
    static Ref<CustomBscPoseManager> Instance();

    /// A passive effect has no event. Nothing when there is no room for another.
    Ref<CustomBscPoseController> CreateCustomBscPose(const Ref<FightEffect>& effect, const Ref<CharController>& caster,
                                                     const Ref<SceneObject>& place, const BscFrameData* event);
    bool IsStackLimit(const FightEffect& effect) const;
    void ChangeSpeed(float speed);
    /// Whether minions of that side are still to come out of one.
    bool HaveSummonEvent(CampType camp) const;

    /// Destroys a dead caster's models of one effect, once the last has stopped.
    void Close(int effectID, int ownerInstanceID);
    /// The actor leaves the battle. Those of its models that still play finish their take.
    void Close(const Ref<IController>& owner);
    void Clear();

    // Finding a place (PosePlacement.cpp). A cell is occupied while a model that was put on it plays.

    std::optional<Vec3> TryGetPosition(const FightEffect& effect, CharController& caster, const SceneObject& place,
                                       const BscFrameData* event);
    /// A free cell within the distance; at distance 0 the actor's own place.
    std::optional<Vec3> GetPosition(const Ref<CharController>& actor, float distance, bool canOverlap, int effectID);
    /// A free cell of the current zone.
    std::optional<Vec3> GetPosition();
    /// The place of the nearest, if that is nearer than the root of `sqrMagnitude`.
    static std::optional<Vec3> GetPosition(const ActorList& actors, Vec3 ownerPos, float sqrMagnitude);
    bool PoseCtrlsMapContainsGrid(int effectID, const Grid* cell) const;
    void RemovePoseCtrlGrid(List<Grid*>& cells) const;

private:
    static const Type description;

    void whenDestroyed() override;

    Ref<CustomBscPoseController> GetPoseCtrl(const Ref<FightEffect>& effect, CharController& caster);
    std::optional<Vec3> GetFarPosition(CharController& caster, const SceneObject& place, const BscFrameData& event);
    bool IsOccupied(const Grid* cell) const;

    static inline Ref<CustomBscPoseManager> _Instance;
    /// Playing and waiting, in the order of making.
    List<Ref<CustomBscPoseController>> poses;
    /// Stands in for a place, but always faces along z.
    Ref<SceneObject> _forwardZTransform;
    /// Only keeps its room between calls.
    List<Grid*> dList;
};
