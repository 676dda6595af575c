#pragma once
#include <cstdint>

/// The form of a `CollisionShape`. The numbers of both enumerations travel between devices.
enum class ShapeTypes { Circle, Box };

/// What a `CollisionShape` stands for. The kinds below 10 block the way.
enum class GameObjectType {
    SceneObjects = 0,
    ClosedDoor = 1,
    Character = 2,
    DObject = 3, ///< something that can be broken
    DObjectNoCollision = 10,
    OpenedDoor = 11,
    CharacterNoCollision = 12,
    NoCollision = 13
};

/// How firmly a corner, an edge or a cell is blocked. Where several shapes meet, the higher value holds.
enum class BlockedType : std::uint8_t {
    NoBlocked,
    NotIncludeDObject, ///< only by things that can't be broken
    IncludeDObject     ///< by at least one thing that can be broken
};
