#pragma once
#include "game/battle/dungeon/navigation/ShapeTypes.h"
#include "game/foundation/Engine.h"

class CollisionShape;
class Dungeon;
class DungeonRoom;
class ExitAnimation;
class Grid;
class GridSystem;
class GridVertex;
class IController;
namespace engine {
class BoxCollider;
class Collider;
} // namespace engine

/// A way out of a room. It has a model (the arch) and may have a door, both its children.
///
/// Its `Shape` blocks the way while the door is shut. Once that is open, the hero's touching the shape is reported to
/// the dungeon, and the room asks `CheckExit` whether the party may pass. A portal never blocks. An exit with neither
/// model nor door is a cutscene point: where an elevator ends up.
class DungeonRoomExit : public Component {
public:
    // Set-up, in this order

    /// A malformed entry raises a `Fault`.
    void InitExit(const ValueMap& entry);
    void ConnectExit(const ValueMap& entry);
    /// Lays it on the grid, and adds its cells to those of the room's other exits.
    void InitRoomDefault(GridSystem& grid, List<Grid*>& exitCells);
    /// A pose below 1 leaves the door without animation.
    void InitExitAnimation(int pose);
    /// Makes the door's rectangle that many times as deep as its collider.
    void UpdateShape(float factor);
    void AddAllVertices();

    const std::string& ExitID() const { return exitID; }
    Ref<DungeonRoom> Room() const { return m_pRoom; }
    Ref<::Dungeon> Dungeon() const;
    std::string TargetRoomID() const;
    std::string TargetExitID() const { return TargetExit ? TargetExit->exitID : _TargetExitID; }
    /// The dungeon ends here.
    bool IsFinalExit() const;
    float ExitRadus() const { return exitRadius; }
    /// Where an AI walks to in order to use it.
    Vec3 TargetPosition() const;

    // Passing

    /// For an actor that touches it. Only one that stands above it has to be near as well.
    bool CheckExit(IController& actor) const;
    bool CheckExit_(IController& actor) const;
    bool CheckExitIgnoreY(IController& /*actor*/) const { return hasTarget && !IsAIDoingNeverExit(); }
    /// Near, whatever the height.
    bool NeedMoveAndOpenDoorCheck(IController& actor) const;
    /// The hero plays by itself and still has chests or objects to see to, so brushing a door must not take it away.
    bool IsAIDoingNeverExit() const;

    /// The way is free when it ends.
    Routine OpenDoor();
    /// The way is blocked at once, while the door is still seen to close.
    void CloseDoor();

    std::string ModelName, DoorName;
    /// Either may be absent.
    Ref<SceneObject> Scene, Door;
    int poseID = 0, ConnectID = 0;
    bool isCutsceneObject = false, containsPortal = false;
    /// It leads to another room, or out of the dungeon.
    bool hasTarget = false;
    /// When set, it counts instead of the file's target.
    Ref<DungeonRoomExit> TargetExit;

    /// Its footprint on the grid, or nothing.
    Ref<CollisionShape> Shape;
    /// Its x and z.
    Vec2 Position2D;
    float SqrExitRadus = 0;
    Ref<ExitAnimation> exitAnimation;

private:
    static const Type description;

    Ref<Collider> FindDoorCollider() const;
    void LayBox(BoxCollider& box, GridSystem& grid, List<Grid*>& exitCells);
    void LayCircle(GridSystem& grid, List<Grid*>& exitCells);
    void SetRadius(float radius);
    bool IsNear(Vec3 offset) const;
    void SetShapeKind(GameObjectType kind);
    void PlayOpeningEffects();

    std::string exitID, _TargetRoomID, _TargetExitID;
    Ref<DungeonRoom> m_pRoom;
    float exitRadius = 2.5f, cutsceneSqrExitRadus = 0;
    float origRectWidth = 0, origRectHeight = 0;
    List<Ref<GridVertex>> verticesInExit;
};
