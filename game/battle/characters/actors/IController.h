#pragma once
#include "game/battle/characters/actors/ActorTypes.h"
#include "game/foundation/pools/PoolUnit.h"

class CharacterAttribute;
class CollisionShape;
class Grid;
class HUDPoolObject;
class Influence;
class NetworkRemoteCharacter;
struct AIWarningData;
struct InterActiveInfo;
enum class ShapeTypes;
namespace FightingBehavior {
class ARAM;
}

/// Base of every actor: whatever stands in a battle or in the town and can be found, aimed at, hit or picked up.
///
///     IController
///       CharController     fights: PCController (heroes), NPCController (monsters), TrapController (traps, towers)
///       ChestController, TreasureObject, DObjectController, MineController
///       LobbyCharacter
///
/// `CharMaker` builds an actor and sets its kind and camp; whoever asked for it registers it with the scene's
/// `ICtrlManager`. From then on the battle calls `UpdateComponents` once a frame while it lives, hits reach it through
/// `InterAct`, and AIs ask it where to walk to. An operation that means nothing to a kind of actor keeps the neutral
/// answer given here, so callers needn't know the kind.
class IController : public PoolUnit {
public:
    // What it is made of

    /// The object that stands for it in the world.
    virtual Ref<SceneObject> VantorTransform();
    virtual Ref<::Influence> Influence();
    virtual Ref<CharacterAttribute> CharAttr();
    virtual Ref<CollisionShape> Shape();
    /// A circle when it has no shape.
    virtual ShapeTypes ShapeType();
    /// Its bar and its radar mark.
    virtual Ref<HUDPoolObject> HUDObject();
    virtual void SetHUDObject(const Ref<HUDPoolObject>& hud);

    // Where it is

    virtual Vec3 Position();
    virtual void SetPosition(Vec3 position);
    virtual Vec3 Face();
    virtual void SetFace(Vec3 direction);
    virtual float ColliderRadius() { return 0; }
    /// The radius that projectiles hit.
    virtual float WorldBossFlyItemColliderRadius() { return ColliderRadius(); }
    /// Zero unless its collider is a box.
    virtual Vec3 BoxSize();
    /// The point on the ground at which it is hit and picks things up.
    virtual Ref<SceneObject> TGP();
    /// When set, the actor is put there at its next animation step.
    virtual Ref<SceneObject> BTGP();
    virtual void SetBTGP(const Ref<SceneObject>& place);
    /// Units a second.
    virtual float GetMoveSpeed() { return 0; }
    /// What a `MovableCharacter` asks the actor that it moves: the speed without debuffs, the radius that walls keep
    /// off, and whether it may walk and turn now.
    virtual float BaseMoveSpeed() { return 0; }
    virtual float CollisionRadius() { return 0; }
    virtual bool EnabledMove() { return true; }
    virtual bool EnabledFace() { return true; }

    // The way to it

    /// Where the seeker has to walk to reach it.
    virtual Vec3 FindTargetPosition(IController& seeker);
    /// Where the seeker aims at it.
    virtual Vec3 TargetPosition(IController& seeker);
    /// The cell in which a path from `start` should end; nothing when there is none in that zone.
    virtual Grid* GetPathFindNearsetGrid(const Grid* start);
    virtual Grid* GetPathFindRandomGrid(const Grid* start);

    // Taking part in the fight

    virtual CampType Camp() const { return _Camp; }
    virtual void SetCamp(CampType camp) { _Camp = camp; }
    /// Whether it can be hit, opened or picked up now.
    bool CanInterAct() const { return _CanInterAct; }
    void SetCanInterAct(bool can) { _CanInterAct = can; }
    virtual bool IsDead() { return false; }
    /// Delivers a hit, a heal or an opening; true when it was taken.
    virtual bool InterAct(InterActiveInfo& info) = 0;
    virtual void SetHP(int /*hp*/) {}
    virtual void UpdateComponents() {}
    virtual void ResetToWait() {}
    /// The points that `acter` earns in the lane mode for bringing it down.
    virtual bool TryGetScore(FightingBehavior::ARAM& aram, const Ref<IController>& acter, int& score);
    /// Takes the shaders of the graphics quality that has just been chosen.
    virtual void ChangeShaderForOption() {}

    // Its AI

    virtual void SetAIEnable(bool /*enable*/) {}
    virtual void ResetAI() {}
    /// That actor is leaving the battle.
    virtual void ClearAITarget(const Ref<IController>& /*leaving*/) {}
    virtual void AddAIWarning(const AIWarningData& /*warning*/) {}

    EICtrlType eICtrlType = EICtrlType::None;
    /// Its lane in the lane mode.
    int AramRoadNumber = 0;
    /// Of a tower in the lane mode: whom it fires at, and its projectiles follow. All others keep theirs in their AI.
    Ref<IController> Target;
    /// Its mirror in a battle on two devices; nothing in an ordinary one.
    Ref<NetworkRemoteCharacter> networking;

protected:
    /// The free cell of the start's zone that is nearest to the start. Cells outside count only when none inside does.
    static Grid* GetPathFindNearsetGrid_(const Grid* start, const List<Grid*>& inside, const List<Grid*>& outside);
    static Grid* GetPathFindRandomGrid_(const Grid* start, const List<Grid*>& inside);

private:
    static const Type description;

    CampType _Camp = CampType::None;
    bool _CanInterAct = false;
};
