/*
 * Gives a shape its form and tests it against points, segments, circles and boxes. The `Init`
 * overloads settle form, kind and rough bounds, and the `UpdateShape` family moves or resizes
 * them. The tests branch on `shapeType`: a box is measured by its stored `rect`, a circle by
 * `Radius` round the owner's present position. So a box has to be told when its owner moves, while
 * a circle needs an owner before it is tested.
 */
#include "game/battle/dungeon/navigation/CollisionShape.h"

#include "engine/physics/Colliders.h"
#include "game/battle/characters/actors/IController.h"
#include "game/battle/dungeon/navigation/geometry/GroundTests.h"
#include "game/foundation/logging/DebugFight.h"

DESCRIBE_ENUM(ShapeTypes, Circle, Box)
DESCRIBE_ENUM(GameObjectType, SceneObjects, ClosedDoor, Character, DObject, DObjectNoCollision, OpenedDoor,
              CharacterNoCollision, NoCollision)
DESCRIBE(CollisionShape, shapeType, gameObjectType, Radius, TransparentWall, ("private"), rect, AABB, m_Ctrl,
         touchedGridVertices, m_Owner, _collider, lastcheckID, lastCheckIDResult, laidOn, witness, gridsInShape,
         gridsOutShape, verticesInShape, normalIndex)

void CollisionShape::Init(IController& actor, ShapeTypes form, GameObjectType kind) {
    SceneObject& owner = actor.object();
    m_Ctrl = &actor;
    if (form == ShapeTypes::Circle) return Init(owner, actor.ColliderRadius(), kind);

    shapeType = form;
    gameObjectType = kind;
    m_Owner = &owner;
    const Vec3 size = actor.BoxSize(), scale = owner.worldScale();
    // Absolute values, because a mirrored object has a negative scale: a width of 2 at scale -1.5
    // gives 3.
    rect.emplace(owner.position(), std::abs(size.x * scale.x), std::abs(size.z * scale.z), owner.euler().y);
    FitBoundsToBox(rect->Position(), size.y);
}

void CollisionShape::Init(Vec3 position, float width, float height, float yawDegrees) {
    shapeType = ShapeTypes::Box;
    gameObjectType = GameObjectType::CharacterNoCollision;
    rect.emplace(position, width, height, yawDegrees);
    FitBoundsToBox(position, 0);
}

void CollisionShape::Init(BoxCollider& box, GameObjectType kind) {
    shapeType = ShapeTypes::Box;
    gameObjectType = kind;
    _collider = &box;
    m_Owner = &box.object();
    rect.emplace(box);
    FitBoundsToBox(rect->Position(), m_Owner->worldScale().y * box.size.y);
}

void CollisionShape::Init(const Ref<Collider>& collider, GameObjectType kind) {
    if (!collider) return DebugFight::LogWarning("collider is null!");
    if (const auto box = collider.as<BoxCollider>()) return Init(*box, kind);

    _collider = collider;
    SceneObject& owner = collider->object();
    const auto sphere = collider.as<SphereCollider>();
    const auto capsule = collider.as<CapsuleCollider>();
    if (!sphere && !capsule) return DebugFight::LogWarning("unknow type of collider :", owner.name);

    const Vec3 scale = owner.worldScale();
    // A circle can't be stretched, so the larger level scale counts: radius 0.5 at scale (2, 1, 3)
    // gives 1.5, and bounds 3 wide. The bounds come after `Init`, which sets `Radius` and bounds
    // of its own that these replace.
    Init(owner, (sphere ? sphere->radius : capsule->radius) * std::max(std::abs(scale.x), std::abs(scale.z)), kind);
    AABB = Bounds::around(owner.position(), {2 * Radius, scale.y * collider->worldBounds().size().y, 2 * Radius});
}

void CollisionShape::Init(SceneObject& owner, float radius, GameObjectType kind) {
    shapeType = ShapeTypes::Circle;
    gameObjectType = kind;
    m_Owner = &owner;
    Radius = radius;
    AABB = GroundTests::GetBounds(owner.position(), radius);
}

// Reads `rect`, which has to be set before. Callers without a height pass 0, which adds nothing to
// the vertical extent.
void CollisionShape::FitBoundsToBox(Vec3 center, float height) {
    AABB = Bounds::around(center, rect->Max() - rect->Min() + Vec3::up * height);
}

// For a circle only the bounds move here; its tests keep reading the owner's position. The bounds
// keep their size, since a move changes neither extent nor height.
void CollisionShape::UpdateShape(Vec3 position) {
    if (shapeType == ShapeTypes::Box) {
        Rectangle().UpdateValue(position);
        position = rect->Position();
    }
    AABB = Bounds::around(position, AABB.size());
}

void CollisionShape::UpdateShape(Vec3 position, float width, float height, float yawDegrees) {
    if (shapeType == ShapeTypes::Box && rect) UpdateShapeToRect(position, width, height, yawDegrees);
}

void CollisionShape::UpdateShapeToRect(Vec3 position, float width, float height, float yawDegrees) {
    shapeType = ShapeTypes::Box;
    if (rect) rect->UpdateValue(position, width, height, yawDegrees);
    else rect.emplace(position, width, height, yawDegrees);
    FitBoundsToBox(position, 0);
}

// Leaves `shapeType` alone, so a circle that gets a rectangle is still tested as a circle.
void CollisionShape::CreateRectangle(Vec3 position, float width, float height, float yawDegrees) {
    if (!rect) rect.emplace(position, width, height, yawDegrees);
}

void CollisionShape::SetController(const Ref<IController>& actor) {
    if (actor) m_Ctrl = actor;
}

// Box tests fetch the rectangle through here, so a shape marked `Box` without one ends in a
// `Fault` instead of a read from an empty optional.
Rectangle& CollisionShape::Rectangle() {
    if (!rect) throw Fault(concat("The shape of ", object().name, " has no rectangle."));
    return *rect;
}

Ref<Collider> CollisionShape::m_collider() const { return _collider ? _collider : object().get<Collider>(); }

// Remembers one number and one answer, shared by both tests that take a `checkID`. With 7 after
// another number the test runs; with 7 again the old answer returns, even if shape or area has
// changed since. Each sweep therefore needs a fresh number, and not -1, with which a new shape
// starts and would answer false untested.
template<class F> bool CollisionShape::OncePerSweep(int checkID, F test) {
    if (std::exchange(lastcheckID, checkID) != checkID) lastCheckIDResult = test();
    return lastCheckIDResult;
}

bool CollisionShape::intersection(const CollisionShape& other) const {
    if (other.shapeType == ShapeTypes::Box) return intersection(other.Rectangle());
    return intersection(other.CircleCenter(), other.Radius);
}

bool CollisionShape::intersection(const ::Rectangle& box) const {
    if (shapeType == ShapeTypes::Box) return ::Rectangle::RectangleToRectangle(Rectangle(), box);
    return ::Rectangle::CircleToRectangle(CircleCenter(), Radius, box);
}

bool CollisionShape::intersection(const ::Rectangle& box, int checkID) {
    return OncePerSweep(checkID, [&] { return intersection(box); });
}

bool CollisionShape::intersection(Vec3 center, float radius) const {
    if (shapeType == ShapeTypes::Box) return ::Rectangle::CircleToRectangle(center, radius, Rectangle());
    return GroundTests::CircleToCircle(CircleCenter(), Radius, center, radius);
}

bool CollisionShape::intersection(Vec3 start, Vec3 end) const {
    Vec3 crossing;
    return intersection(start, end, crossing);
}

bool CollisionShape::intersection(Vec3 start, Vec3 end, Vec3& crossing) const {
    if (shapeType == ShapeTypes::Box) return ::Rectangle::EdgeIntersectionCheck(start, end, Rectangle(), crossing);
    return GroundTests::LineToCircle(start, end, start - CircleCenter(), Radius, crossing);
}

bool CollisionShape::intersection(Vec3 start1, Vec3 end1, Vec3 start2, Vec3 end2, int checkID) {
    return OncePerSweep(checkID, [&] { return intersection(start1, end1) || intersection(start2, end2); });
}

bool CollisionShape::contains(Vec3 point) const {
    if (shapeType == ShapeTypes::Box) return ::Rectangle::PointToRectangle(point, Rectangle());
    // A point on the rim counts as inside. Height counts too: with radius 2, a point 1.5 aside and
    // 1.5 above the centre gives 4.5 against 4 and lies outside.
    return (point - CircleCenter()).lengthSquared() <= Radius * Radius;
}
