#include "game/battle/dungeon/data/RoomObjectFiles.h"

#include "engine/core/types/Json.h"
#include "game/assets/ABAssetModel.h"
#include "game/assets/ReadAssetFile.h"
#include "game/assets/TextAssetCollector.h"
#include "game/battle/session/Scene3D.h"

namespace {

struct ContainerArrival final : Pending {
    bool isDone() const override { return hasEnded; }

    bool hasEnded = false;
};

/// The scene's asset model keeps one that has been downloaded.
Ref<SceneObject> ContainerAtHand() {
    const Ref<Scene3D> scene = Scene3D::Scene3DInstance();
    if (scene)
        if (const auto fetched = scene->AssetModelObj()->Loaded<SceneObject>(RoomObjectFiles::ContainerPath))
            return fetched;
    return ReadAssetFile::Load<SceneObject>(RoomObjectFiles::ContainerPath);
}

} // namespace

Ref<Pending> RoomObjectFiles::Fetch() {
    const auto arrival = make<ContainerArrival>();
    const Ref<Scene3D> scene = Scene3D::Scene3DInstance();
    const Ref<ABAssetModel> assets = scene ? scene->AssetModelObj() : nullptr;
    arrival->hasEnded = !assets || assets->Loaded<SceneObject>(ContainerPath);
    if (arrival->hasEnded) return arrival;

    const auto keep = [arrival, assets](Ref<Object> container) {
        if (container) assets->CachedAssetMap[fileNameOf(ContainerPath)] = container;
        arrival->hasEnded = true;
    };
    assets->GetAsset(ContainerPath, {arrival, keep});
    return arrival;
}

ValueMap RoomObjectFiles::Read(std::string_view name) {
    const Ref<SceneObject> container = ContainerAtHand();
    const Ref<TextAssetCollector> collector = container ? container->get<TextAssetCollector>() : nullptr;
    if (!collector) {
        logWarning("Failed to load dungeon data!!!!");
        return {};
    }
    const Ref<TextAsset>* file =
        collector->textCollects.findIf([name](const Ref<TextAsset>& text) { return text && text->name == name; });
    if (!file) {
        logError("Can't find this text in the dungeon data container; rebuild the dungeon data. (", name, ")");
        return {};
    }
    const Result<Value> parsed = parseJson((*file)->text);
    if (parsed && parsed->isMap()) return parsed->map();
    logError("Room objects ", name, ": ", parsed ? "not a JSON object" : parsed.error());
    return {};
}
