/*
 * Prepares screen and texts for window tests, and looks up active objects by name. `textOf` and
 * `isUsable` go through `shownObject`, so a missing object raises a `Fault` there, while `isShown`
 * just answers false.
 */
#include "tests/support/WindowTest.h"

#include "engine/display/Display.h"
#include "game/assets/localization/LocalizationEx.h"

void prepareWindowTest() {
    Display::resize(960, 640);
    LocalizationEx::LoadResourceTable(false);
    LocalizationEx::LoadAssetBundleTable(nullptr, false);
    // The language is chosen once both text tables are loaded.
    LocalizationEx::SetLanguage("en-US");
}

bool isShown(std::string_view name) { return World::find(name) != nullptr; }

Ref<SceneObject> shownObject(std::string_view name) {
    const List<Ref<SceneObject>> found = World::allNamed(name);
    if (found.empty()) throw Fault(concat("No object \"", name, "\" is shown."));
    return found.back();
}

// The object needs a label on or below it; only the object itself is checked.
std::string textOf(std::string_view name) { return shownObject(name)->getBelow<Label>()->text(); }

bool isUsable(std::string_view button) { return shownObject(button)->get<Button>()->isUsable(); }
