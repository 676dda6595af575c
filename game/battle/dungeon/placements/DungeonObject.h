#pragma once
#include "game/foundation/Engine.h"

/// Base of the components that carry an entry of a room's file on the object made from it.
///
/// A room is built in two steps. Building it only puts these placements where the file says; entering it turns them
/// into actors, which copy their settings from here. `DungeonChest` and `DungeonDObject` do the same for the entries
/// that come in groups.
class DungeonObject : public Component {
public:
    /// Names and places the object. A malformed entry raises a `Fault`.
    virtual void InputData(const ValueMap& entry);

    /// The entry's model: nothing when it names none, and an unseen cube for "Cube". A model that doesn't exist raises
    /// a `Fault`.
    static Ref<SceneObject> CreateObject(const ValueMap& entry, std::string_view folder);
    /// At the parent's origin, unturned and unscaled.
    static void AddChild(const Ref<SceneObject>& parent, const Ref<SceneObject>& child);
    /// Through the scene's loader when there is one, which may keep it. Nothing when it is missing.
    static Ref<Object> LoadAsset(std::string_view path, bool keep = true);
    /// A copy of that template; a missing one raises a `Fault`.
    static Ref<SceneObject> Instantiate(std::string_view path, const Ref<SceneObject>& parent, bool keep = true);

private:
    static const Type description;
};

/// Where a rune mine stands. Its settings come with its model.
class DungeonMine : public DungeonObject {
    static const Type description;
};

/// On the model of a rune mine.
class RuneSetting : public Component {
public:
    /// Its row of the object table.
    int monsterID = 0;
    int conversionRate = 0;

private:
    static const Type description;
};
