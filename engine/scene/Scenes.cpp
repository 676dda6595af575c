/*
 * Keeps requested scenes in a queue, which the frame loop works off in order through
 * `loadRequested`. A new scene is read and built as a dormant tree before anything old is
 * destroyed, so a missing or broken one leaves the current scene alone. `releaseChildrenIntoScene`
 * then brings it to life, and the `loaded` event follows.
 */
#include "engine/scene/Scenes.h"

#include "engine/assets/Resources.h"
#include "engine/scene/Stage.h"
#include "engine/scene/TreeReader.h"

namespace engine {

namespace {

List<Ref<SceneLoad>> requestedScenes;
std::string currentSceneName;

std::string sceneFile(std::string_view name) { return concat("Scenes/", name, ".scene"); }

// Searches afresh after each one, since destruction handlers may add or remove top objects; unkept
// ones that they create go too.
void destroyUnkeptObjects() {
    const auto isUnkept = [](const Ref<SceneObject>& root) { return !root->isKeptAcrossScenes(); };
    while (const Ref<SceneObject>* root = Stage::roots.findIf(isUnkept)) (*root)->destroyNow();
}

bool loadScene(const SceneLoad& load) {
    const std::string file = sceneFile(load.name);
    const Result<std::string> text = Resources::read(file);
    const Result<Ref<SceneObject>> holder = text ? readScene(*text, file) : Failure{text.error()};
    if (!holder) {
        logError("The scene ", load.name, " can't be loaded: ", holder.error());
        return false;
    }
    if (load.mode == SceneMode::single) {
        destroyUnkeptObjects();
        Record::collect();
        Resources::unloadUnused();
        currentSceneName = load.name;
    }
    (*holder)->releaseChildrenIntoScene();
    return true;
}

} // namespace

Ref<SceneLoad> Scenes::load(std::string name, SceneMode mode) {
    return requestedScenes.add(make<SceneLoad>(std::move(name), mode));
}

bool Scenes::exists(std::string_view name) { return static_cast<bool>(Resources::read(sceneFile(name))); }

const std::string& Scenes::currentName() noexcept { return currentSceneName; }

void Scenes::loadRequested() {
    // A scene that asks for another while it is being created gets its one frame.
    for (int count = requestedScenes.size(); count > 0 && !requestedScenes.front()->held; --count) {
        const Ref<SceneLoad> load = requestedScenes.removeAt(0);
        load->failed = !loadScene(*load);
        // Set before the event, so its handlers already see the load as done. A failed load is
        // done too, but raises no event.
        load->done = true;
        if (!load->failed) guarded("Scenes::loaded", [&] { loaded(load->name, load->mode); });
    }
}

void Scenes::clear() {
    requestedScenes.clear();
    currentSceneName.clear();
    loaded.clear();
}

} // namespace engine
