#pragma once
#include "game/battle/dungeon/navigation/CollisionNormal.h"
#include "game/battle/dungeon/navigation/geometry/Rectangle.h"

class AnimationHandlerBase;
class CharController;
class ControlableCharacter;
class Grid;
class GridSystem;
class ShakeGameObject;
class TouchJoystickAdapter;
struct InterActiveInfo;
namespace engine {
class Camera;
}

/// Moves one actor over the ground of a room. Its `currPos` is where the actor is; the actor's object only follows.
///
/// Whoever wants the actor to move leaves a request: a displacement for one frame, which stays until it is replaced or
/// cleared. Once a frame the owner calls `UpdateHit` and then `UpdateMove`, which
///
///     1. takes the first request there is: knock-back, root motion, a motion's push, the stick, the AI;
///     2. collects the contacts that this step would meet: obstacles, steps that are too high, bosses;
///     3. bends the step along them, so that the actor slides along a wall and stops in a corner;
///     4. follows the ground's height, and moves the object.
///
/// An actor found in an obstacle or outside the current zone is carried to the nearest good cell, and takes no request
/// meanwhile. This is the "recovery". Physics plays no part, and outside a boss fight characters don't block each
/// other.
///
/// Each heading from "Contacts" on has a source file of its own.
class MovableCharacter : public Object {
public:
    using CollisionNormal = ::CollisionNormal;
    using Contacts = List<CollisionNormal>;
    enum class EMoveType { None, Block };

    /// The grid and the animation may be absent.
    MovableCharacter(const Ref<GridSystem>& ground, const Ref<IController>& actor,
                     const Ref<AnimationHandlerBase>& animation);
    /// Leaves the requests and the knock-back as they are.
    void Init(const Ref<GridSystem>& ground, const Ref<IController>& actor, const Ref<AnimationHandlerBase>& animation);
    /// Takes the other's place, cells and recovery.
    void clone(const MovableCharacter& other);
    void AddGridSystem(const Ref<GridSystem>& ground);
    void AddShakeGameObject(const Ref<ShakeGameObject>& shake);
    /// Lets the player steer the actor.
    Ref<ControlableCharacter> AddController(const Ref<Camera>& camera, const Ref<TouchJoystickAdapter>& joystick);

    // The owner's answers; neutral ones without an owner

    bool IsNull() const { return !iCtrl && !charAnimation; }
    bool GridSystemIsEmpty() const { return !gridSystem; }
    bool EnabledFace() const;
    bool EnabledMove() const;
    bool canUpdateHeight() const;
    bool cutscene() const;
    float CollisionRadius() const;
    float BaseMoveSpeed() const;
    float MoveSpeed() const;
    bool IsPlayingAirDownWait() const;
    bool IsPlayingDodge() const;
    bool IsPlayingHit() const;
    bool IsPlayingEmo() const;

    // Moving

    Vec3 GetCurrPos() const { return currPos; }
    /// Puts the actor there, whatever lies between, and finds its cell.
    void SetPosition(Vec3 position);
    virtual void UpdateMove(bool isMainPC, float timeFlowSpeed);
    void Move(Vec3 from, Vec3 step);
    void ResetDirectionVector();
    /// Drops the AI's request only.
    void DoStopMove() { DirectionVector = AI_DirectionVector = {}; }

    void GotHit(const InterActiveInfo& hit);
    /// Works out the knock-back's step for this frame.
    void UpdateHit(float frameSeconds, float timeFlowSpeed);
    void EndHitBack();

    // Cells and heights

    void UpdateGrid(Grid* pcStartGrid);
    /// The cell that counts for one at that position, or nullptr; `under` becomes the one that is really there.
    Grid* UpdateGrid(Vec3 position, Grid* lastGrid, Grid* pcStartGrid, Ref<Grid>& under) const;
    /// Starts or continues a recovery where one is needed. False when the actor stands well.
    bool MoveTest(GridSystem& ground, Vec3 pcStartPos, Vec3 position, const Grid* cell);
    /// How far the ground there lies above the actor.
    void ComputeHeight(Vec3 position, float& rise) const;
    /// The position, put just above the ground.
    Vec3 ComputeHeight(Vec3 position) const;
    void UpdateHeight() { SetPosition(ComputeHeight(currPos)); }
    void HeightCheck(float& rise) { HeightCheck(currPos, {}, 0, blockNormalForFinalHeightCheck, rise); }

    // Contacts

    /// Brings `blockNormal` up to date for a step; true when something is in its way. It may cancel the step.
    bool CollisionCheck(Vec3 from, Vec3& step, float length, bool isMainPC, float& rise);
    /// What remains of a step that may lead up or down too far.
    Vec3 HeightCheck(Vec3 from, Vec3 step, float radius, Contacts& contacts, float& rise) const;
    /// Whether one who stands at `from` touches the cell under `target`.
    bool GetHeightCollisionNormal(Vec3 target, Vec3 from, float radius, Vec3& normal) const;
    /// In a boss fight the two sides block each other.
    bool ViewModeCollisionCheck(Vec3 from, Vec3 step, Contacts& contacts) const;
    bool ViewModeCollisionCheck_(const MovableCharacter& other, Vec3 from, Vec3 step, Contacts& contacts) const;
    static bool blockNormalContains(const Contacts& contacts, Vec3 normal, GameObjectType kind);
    static constexpr auto UpdateContainsOrAddNew = CollisionNormal::UpdateContainsOrAddNew;
    static constexpr auto AddCircleTypeBlockNormal = CollisionNormal::AddCircleTypeBlockNormal;

    // Sliding

    /// What remains of a direction along all the contacts; zero when that is too little to be worth a step.
    static Vec3 collisionDetection(Vec3 direction, const Contacts& contacts, float moveSpeed);
    static Vec3 calculateSingleDetection(Vec3 direction, Vec3 normal, ShapeTypes form);
    /// Whether the normal lies along x or z.
    static bool NormalSaveCheck(Vec3 normal);
    /// The normal must lie along x or z.
    static Vec3 minusVec(Vec3 direction, Vec3 normal, bool isBox);

    // The travelling form

    struct MovableKeys {
        static constexpr const char *currPos = "CPV", *Direction = "DV", *Joystick = "JDV", *APControl = "APCDV",
                                    *AI = "AIDV", *Motion = "MDV", *HitBacking = "HBB", *HitBackDirection = "HBDV",
                                    *HitBackStep = "HBSF", *HitBackLength = "HBLF", *HitBackTime = "HBTF",
                                    *HitBackSpeed = "MHBSF", *HitBackDistance = "HBDF";
    };
    ValueMap ToData() const;
    /// Changes nothing when a value is missing or senseless.
    Result<> SyncData(const Value& data);

    Ref<GridSystem> gridSystem;
    Ref<IController> iCtrl;
    Ref<AnimationHandlerBase> charAnimation;
    /// Nothing unless the player can steer the actor.
    Ref<ControlableCharacter> Controller;
    /// Its offset shows on the object, but doesn't move the actor.
    Ref<ShakeGameObject> m_ShakeObject;

    /// How the last frame went.
    EMoveType eMoveType = EMoveType::None;
    Vec3 currPos;
    /// The displacement that this frame has chosen, and the requests.
    Vec3 DirectionVector, JoystickDirectionVector, APControlDirectionVector, AI_DirectionVector, MotionDirectionVector;

    bool m_bHitBacking = false;
    Vec3 hitBackDirection;
    /// This frame's step, the way gone so far, and the whole way.
    float hitBackStep = 0, hitBackLength = 0, m_fHitBackDistance = 0;
    /// The seconds left, and units a second.
    float m_fHitBackTime = 0, m_vHicBackSpeed = 60;

    /// The last cell in which it could stand, and the one under it, which may be blocked or absent.
    Ref<Grid> grid, currGrid;
    /// Where a recovery leads, and the way there; nothing and zero without one.
    Ref<Grid> moveTestTarget;
    Vec3 moveTestVec;
    /// They add up from frame to frame, until a step meets nothing.
    Contacts blockNormal;

private:
    Vec3 ChooseDisplacement(float timeFlowSpeed);
    void TakeStep(bool isMainPC, float timeFlowSpeed);
    bool TestOwnPlace();
    void BeginRecovery(GridSystem& ground, Vec3 pcStartPos, Vec3 position);
    void ContinueRecovery(const GridSystem& ground, Vec3 position);
    void EndRecovery();
    bool NoteHighStep(Vec3 from, Vec3 target, float& rise);
    bool SweepAhead(Vec3 from, Vec3& step, float length);
    /// True when it has dropped any.
    bool DropIdleContacts(Vec3 from, Vec3 step, bool isMainPC);

    /// The owner, when that is a fighter.
    Ref<CharController> character;
    Contacts blockNormalForFinalHeightCheck;
    Rectangle broadCheckRect{{}, 1, 1, 0};
};
