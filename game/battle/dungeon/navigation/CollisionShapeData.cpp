/*
 * Turns a shape into a map of plain values and back. Reading first gathers and checks the whole
 * form in local variables and copies them to the members only when nothing is missing, so a
 * refused form leaves the shape as it was.
 */
#include "game/battle/dungeon/navigation/CollisionShape.h"
#include "game/battle/dungeon/navigation/geometry/ShapeNumbers.h"

namespace {

// Compares instead of casting, so a number that belongs to no listed value, such as 0.5, gives
// nothing rather than an enum value that no branch expects. A missing number matches none either.
template<class Enum> std::optional<Enum> ReadOneOf(const Value& value, std::initializer_list<Enum> known) {
    const std::optional<float> number = ShapeNumbers::Read(value);
    for (const Enum candidate : known)
        if (number == static_cast<float>(candidate)) return candidate;
    return std::nullopt;
}

std::optional<GameObjectType> ReadKind(const Value& value) {
    using enum GameObjectType;
    // A kind added to the enum has to be listed here too, or every shape of that kind is refused.
    return ReadOneOf(value, {SceneObjects, ClosedDoor, Character, DObject, DObjectNoCollision, OpenedDoor,
                             CharacterNoCollision, NoCollision});
}

} // namespace

ValueMap CollisionShape::ToData() const {
    ValueMap data;
    if (rect) data[CollisionShapeKeys::rect] = rect->ToData();
    data[CollisionShapeKeys::Radius] = concat(Radius);
    AABBToData(AABB, CollisionShapeKeys::AABB, data);
    data[CollisionShapeKeys::TransparentWall] = TransparentWall ? 1 : 0;
    data[CollisionShapeKeys::ShapeTypes] = shapeType;
    data[CollisionShapeKeys::GameObjectType] = gameObjectType;
    return data;
}

Result<> CollisionShape::SyncData(const Value& data) {
    std::optional<::Rectangle> box;
    if (const Value& boxData = data[CollisionShapeKeys::rect]; !boxData.isNone())
        if (Result<> read = box.emplace().SyncData(boxData); !read) return read;
    const auto bounds = DataToAABB(data[CollisionShapeKeys::AABB]);
    const auto transparent = ShapeNumbers::Read(data[CollisionShapeKeys::TransparentWall]);
    const auto radius = ShapeNumbers::Read(data[CollisionShapeKeys::Radius]);
    const auto form = ReadOneOf(data[CollisionShapeKeys::ShapeTypes], {ShapeTypes::Circle, ShapeTypes::Box});
    const auto kind = ReadKind(data[CollisionShapeKeys::GameObjectType]);
    if (!bounds || !transparent || !radius) return Failure{"A shape lacks its bounds, its radius or its transparency."};
    if (!form || !kind) return Failure{"A shape is of an unknown form or kind."};
    if (form == ShapeTypes::Box && !box) return Failure{"A box shape lacks its rectangle."};

    // A circle may come without a rectangle, and then the present one stays. The cells are not
    // told of a new kind: they keep their summary until `UpdateContains` runs.
    if (box) rect = box;
    AABB = *bounds;
    TransparentWall = *transparent == 1;
    Radius = *radius;
    shapeType = *form;
    gameObjectType = *kind;
    return {};
}

void CollisionShape::AABBToData(const Bounds& box, const std::string& key, ValueMap& data) {
    data[key] =
        ValueMap{{"center", ShapeNumbers::VectorForm(box.center())}, {"size", ShapeNumbers::VectorForm(box.size())}};
}

// Expects the value stored under the key, not the map that `AABBToData` wrote it into.
std::optional<Bounds> CollisionShape::DataToAABB(const Value& data) {
    const auto center = ShapeNumbers::ReadVector(data["center"]), size = ShapeNumbers::ReadVector(data["size"]);
    if (!center || !size) return std::nullopt;
    return Bounds::around(*center, *size);
}
