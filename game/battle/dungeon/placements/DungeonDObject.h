#pragma once
#include "game/foundation/Engine.h"

class DungeonRoomObjectData;

/// Where something breakable may stand. On a group that a room's model brings, it stands for all the group's objects.
class DungeonDObject : public Component {
public:
    /// Without a placement the object stays where it is.
    void Init(const ValueMap* placement, std::string dObjectType, std::string modelName);
    /// Makes `Model` an object that can be broken.
    void InitInGameDobj(const Ref<DungeonRoomObjectData>& record);

    /// Its own object, until the room is entered and gives it a model.
    Ref<SceneObject> Model;
    std::string ModelName, DObjectType;
    /// Of a group: how many of its objects appear.
    std::string MaxRandomCount;
    /// Its row of the object table.
    int monsterID = 0;

private:
    static const Type description;
};
