/*
 * Forwards typed calls to the engine's device, scenes, windows, display and clocks, and keeps no
 * state of its own. The functions are static, so no instance is needed to call them. The DESCRIBE
 * lines at the end tie them to names, and Evaluator finds them there: "Mathf.Max(float,float) 61
 * 6.9" picks the overload with two floats and answers 61.
 */
#include "engine/device/Device.h"
#include "engine/display/Display.h"
#include "engine/scene/Scenes.h"
#include "game/ui/framework/CUIManager.h"

/// What the engine offers through plain functions, described so that the console's evaluator reaches it by these names.
namespace Console {

struct Application : Object {
    static bool OpenURL(const std::string& address) { return Device::openUrl(address); }
    static Ref<SceneObject> Find(const std::string& name) { return World::find(name, Search::includeInactive); }
    static Ref<SceneObject> OpenWindow(const std::string& path) {
        return TheWindows().ShowWindow(path, ShowWindowParam::eMask);
    }
    static std::string loadedLevelName() { return Scenes::currentName(); }
    static std::string platform() { return Device::platform(); }

    static const Type description;
};

struct Screen : Object {
    static int width() { return Display::width(); }
    static int height() { return Display::height(); }
    static float dpi() { return Display::dotsPerInch(); }

    static const Type description;
};

struct Time : Object {
    static double time() { return Clocks::scaled.now(); }
    static std::int64_t frameCount() { return Clocks::frame(); }

    static const Type description;
};

struct Mathf : Object {
    static float Max(float a, float b) { return std::max(a, b); }
    // std::ranges::max must not be given an empty range, so an empty list answers 0.
    static float Max(const List<float>& numbers) { return numbers.empty() ? 0 : std::ranges::max(numbers); }

    static const Type description;
};

} // namespace Console

// A name paired with an address publishes a variable of the engine itself, with no wrapper in the
// struct. For Max below, the pairs tell the two overloads apart.
DESCRIBE(Console::Application, ("targetFrameRate", &Display::targetFrameRate), OpenURL, Find, OpenWindow,
         loadedLevelName, platform)
DESCRIBE(Console::Screen, width, height, dpi)
DESCRIBE(Console::Time, ("timeScale", &Clocks::scaled.speed), ("fixedDeltaTime", &Clocks::physicsStepSeconds), time,
         frameCount)
DESCRIBE(Console::Mathf, ("Max", overload<float, float>(&Self::Max)), ("Max", overload<const List<float>&>(&Self::Max)))
