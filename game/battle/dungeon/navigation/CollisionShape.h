#pragma once
#include "game/battle/dungeon/navigation/ShapeTypes.h"
#include "game/battle/dungeon/navigation/geometry/Rectangle.h"

class Grid;
class GridSystem;
class GridVertex;
class IController;

/// The footprint of an obstacle or an actor: a circle that follows its owner, or a turned box that stays where it was
/// put. Walkers and blows are tested against these, never against the engine's colliders.
///
/// A shape comes onto a room's grid in steps, and an object takes as many as it needs:
///
///     shape->Init(collider, GameObjectType::SceneObjects);
///     shape->InitGrids(grid);             // walkers bump into it, and it blocks lines of sight
///     shape->FindNormalToCurrentZone();   // they are pushed out on the side of the room
///     shape->SetGridEdgeBlock();          // paths and zones go round it
///     grid.DynamicScanListAdd(*shape);
///
/// After a move, the second and third step are repeated. After a change of `gameObjectType`, the owner calls
/// `GridSystem::DynamicScanListUpdate`. A shape that is destroyed leaves the grid by itself, and one that outlives its
/// grid covers no cells.
class CollisionShape : public Component {
public:
    static constexpr bool HaveCollision(GameObjectType kind, bool excludingDObject = false) {
        return kind < (excludingDObject ? GameObjectType::DObject : GameObjectType::DObjectNoCollision);
    }

    // Giving it a form

    void Init(IController& actor, ShapeTypes form, GameObjectType kind);
    /// A flat box without an owner, which blocks nothing.
    void Init(Vec3 position, float width, float height, float yawDegrees);
    void Init(BoxCollider& box, GameObjectType kind);
    /// A box for a box collider, a circle for a sphere or a capsule; a warning for anything else.
    void Init(const Ref<Collider>& collider, GameObjectType kind);
    void Init(SceneObject& owner, float radius, GameObjectType kind);
    void UpdateShape(Vec3 position);
    /// Only for a box.
    void UpdateShape(Vec3 position, float width, float height, float yawDegrees);
    void UpdateShapeToRect(Vec3 position, float width, float height, float yawDegrees);
    /// Only when it has no rectangle yet.
    void CreateRectangle(Vec3 position, float width, float height, float yawDegrees);
    /// Nothing keeps the present one.
    void SetController(const Ref<IController>& actor);

    /// Raises a `Fault` when it has none.
    ::Rectangle& Rectangle();
    const ::Rectangle& Rectangle() const { return const_cast<CollisionShape*>(this)->Rectangle(); }
    const Ref<SceneObject>& Owner() const { return m_Owner; }
    void SetOwner(const Ref<SceneObject>& owner) { m_Owner = owner; }
    /// What it was made from, or else the first collider on its object.
    Ref<Collider> m_collider() const;
    bool isCharacter() const {
        return gameObjectType == GameObjectType::Character || gameObjectType == GameObjectType::CharacterNoCollision;
    }

    // Tests on the ground plane. One with a `checkID` answers from memory when it gets the same number again, so that
    // a sweep over cells tests a large shape once.

    bool intersection(const CollisionShape& other) const;
    bool intersection(const ::Rectangle& box) const;
    bool intersection(const ::Rectangle& box, int checkID);
    bool intersection(Vec3 center, float radius) const;
    /// Whether the segment meets the outline.
    bool intersection(Vec3 start, Vec3 end) const;
    bool intersection(Vec3 start, Vec3 end, Vec3& crossing) const;
    /// Whether either segment does.
    bool intersection(Vec3 start1, Vec3 end1, Vec3 start2, Vec3 end2, int checkID);
    /// A circle counts as a ball here.
    bool contains(Vec3 point) const;
    bool ContainsYAxis(float height) const { return AABB.min.y < height && height < AABB.max.y; }

    // On the grid

    /// Leaves the cells that it lay on, and registers with those that it covers now.
    void InitGrids(GridSystem& grid);
    /// Finds `VerticesInShape` anew.
    void GetVerticesInShape();
    /// Blocks the corners of its cells that it comes near to, and the edges between them.
    void SetGridEdgeBlock();
    /// Lets those corners and edges look at its kind again.
    void ResetCalcEdgeBlock();
    /// Notes which faces of the box look toward the part of the room where the party is.
    void FindNormalToCurrentZone();
    /// Turns round a contact normal that would push a walker out through the back of a wall.
    Vec3 NormalCheck(Vec3 normal) const;

    /// The cells that it covers, and the ring around them.
    const List<Grid*>& GridsInShape() const;
    const List<Grid*>& GridsOutShape() const;
    /// The cells' corners inside it: where a path toward it may end.
    const List<Vec3>& VerticesInShape() const { return verticesInShape; }
    int GridsInShapeCount() const { return GridsInShape().size(); }
    int GridsOutShapeCount() const { return GridsOutShape().size(); }
    int VerticesInShapeCount() const { return verticesInShape.size(); }
    int NormalIndexCount() const { return normalIndex.size(); }
    int TouchedGridVerticesCount() const { return touchedGridVertices.size(); }

    // The form in which it travels to another device, without owner, actor and cells

    ValueMap ToData() const;
    /// A form that is incomplete or senseless changes nothing.
    Result<> SyncData(const Value& data);
    static void AABBToData(const Bounds& box, const std::string& key, ValueMap& data);
    static std::optional<Bounds> DataToAABB(const Value& data);

    ShapeTypes shapeType = ShapeTypes::Circle;
    GameObjectType gameObjectType = GameObjectType::SceneObjects;
    float Radius = 0;
    /// The camera may look through it.
    bool TransparentWall = false;
    std::optional<::Rectangle> rect;
    /// Its rough extent; tests read only the heights.
    Bounds AABB;
    /// The actor that it belongs to; nothing for scenery.
    Ref<IController> m_Ctrl;
    /// The corners that it blocks. They add themselves.
    List<Ref<GridVertex>> touchedGridVertices;

private:
    static const Type description;

    void whenDestroyed() override;

    Vec3 CircleCenter() const { return m_Owner->position(); }
    void FitBoundsToBox(Vec3 center, float height);
    void LeaveGrid();
    template<class F> bool OncePerSweep(int checkID, F test);

    Ref<SceneObject> m_Owner;
    Ref<Collider> _collider;
    int lastcheckID = -1;
    bool lastCheckIDResult = false;

    Ref<GridSystem> laidOn;
    /// Any cell of that grid. Cells end together, so the two lists may be followed while this one lives.
    Ref<Grid> witness;
    List<Grid*> gridsInShape, gridsOutShape;
    List<Vec3> verticesInShape;
    List<int> normalIndex;
};

/// The members of a shape's travelling form.
struct CollisionShapeKeys {
    static constexpr const char *rect = "Rect", *Radius = "Radius", *AABB = "AABB";
    static constexpr const char *TransparentWall = "TransparentWall", *ShapeTypes = "ShapeTypes";
    static constexpr const char* GameObjectType = "GameObjectType";
};
