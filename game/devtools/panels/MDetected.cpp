#include "game/devtools/panels/MDetected.h"

#include "engine/audio/SoundClip.h"
#include "engine/devgui/DevGui.h"
#include "engine/devgui/Diagnostics.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/scene/Scenes.h"

DESCRIBE(MDetected, nextScene, ("optional"), _pAtlasParentList, ("private"), page, Count)

namespace {

constexpr const char* pageHeadings[] = {"[ All Game Objs ]", "[ All Materials ]",   "[ All Textures ]",
                                        "[ All Scripts ]",   "[ All Audio Clips ]", "[ All Atlas Parent ]"};
constexpr int pageCount = std::ssize(pageHeadings);
constexpr int entriesAtOnce = 20;

template<class T> List<std::string> NamesOf(const List<Ref<Object>>& all) {
    List<std::string> names;
    for (const Ref<T>& each : Diagnostics::only<T>(all)) {
        if constexpr (std::same_as<T, Component>)
            names.add(concat(each->object().name, " (", each->runtimeType().name, ")"));
        else names.add(each->name);
    }
    return names;
}

template<class T> void ShowCount(std::string_view kind, const List<Ref<Object>>& all) {
    DevGui::label(concat("All ", kind, " = ", Diagnostics::only<T>(all).size()));
}

} // namespace

void MDetected::whenStarted() {
    DevGui::wake();
    Resources::unloadUnused();
}

void MDetected::update() {
    if (DevGui::wasReleased(Key::f5)) Count += entriesAtOnce;
    if (DevGui::wasReleased(Key::f12) && !nextScene.empty()) Scenes::load(nextScene);
    if (const int turn = DevGui::wasReleased(Key::f10) - DevGui::wasReleased(Key::f9); turn != 0) {
        page = (page + turn + pageCount) % pageCount;
        Count = 0;
    }
}

List<std::string> MDetected::NamesOnPage(const List<Ref<Object>>& all) const {
    switch (page) {
    case 0: return NamesOf<SceneObject>(all);
    case 1: return NamesOf<Material>(all);
    case 2: return NamesOf<Texture>(all);
    case 3: return NamesOf<Component>(all);
    case 4: return NamesOf<SoundClip>(all);
    default: break;
    }
    List<Ref<Object>> parents;
    parents.append(_pAtlasParentList);
    return NamesOf<SceneObject>(parents);
}

void MDetected::drawGui() {
    const List<Ref<Object>> all = Diagnostics::loadedObjects();
    DevGui::beginWindow("Loaded objects", {.takesInput = false});
    ShowCount<Object>("Objs", all);
    ShowCount<SceneObject>("GameObjs", all);
    ShowCount<Material>("Material", all);
    ShowCount<Texture>("Texs", all);
    ShowCount<Component>("Components", all);
    ShowCount<SoundClip>("Audio Clip", all);
    ShowCount<Mesh>("Mesh", all);

    const List<std::string> names = NamesOnPage(all);
    if (!names.hasIndex(Count)) Count = 0;
    DevGui::label(concat("<b>", pageHeadings[std::clamp(page, 0, pageCount - 1)]));
    for (int i = Count; i < names.size() && DevGui::lastRect().y < DevGui::screenSize().y; ++i)
        DevGui::label(concat('O', i, ": ", names[i]));
    DevGui::endWindow();
}
