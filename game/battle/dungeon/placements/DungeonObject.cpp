#include "game/battle/dungeon/placements/DungeonObject.h"

#include "engine/physics/Colliders.h"
#include "game/assets/ReadAssetFile.h"
#include "game/assets/ResourcesLoader.h"
#include "game/battle/dungeon/data/Entries.h"
#include "game/battle/session/Scene3D.h"

DESCRIBE(DungeonObject)
DESCRIBE(DungeonMine)
DESCRIBE(RuneSetting, monsterID, conversionRate)

void DungeonObject::InputData(const ValueMap& entry) {
    object().name = Entries::AsText(entry, DungeonObjectDataKey::ModelName);
    Entries::PlaceInParent(object(), entry);
}

Ref<SceneObject> DungeonObject::CreateObject(const ValueMap& entry, std::string_view folder) {
    if (!entry.contains(DungeonObjectDataKey::ModelName)) return nullptr;
    const std::string model = Entries::AsText(entry, DungeonObjectDataKey::ModelName);
    if (model != Entries::NoModel) return Instantiate(concat(folder, model), nullptr);

    const Ref<SceneObject> cube = SceneObject::create(model);
    cube->add<BoxCollider>();
    return cube;
}

void DungeonObject::AddChild(const Ref<SceneObject>& parent, const Ref<SceneObject>& child) {
    child->setParent(parent, Keep::localPose);
    child->setLocalPose();
}

Ref<Object> DungeonObject::LoadAsset(std::string_view path, bool keep) {
    const Ref<Scene3D> scene = Scene3D::Scene3DInstance();
    return scene ? scene->loader()->GetAsset(path, keep) : ReadAssetFile::Load(path);
}

Ref<SceneObject> DungeonObject::Instantiate(std::string_view path, const Ref<SceneObject>& parent, bool keep) {
    const auto original = LoadAsset(path, keep).as<SceneObject>();
    if (!original) throw Fault(concat("there is no model ", path));
    return instantiate(original, parent);
}
