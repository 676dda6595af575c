#pragma once
#include "engine/display/Display.h"
#include "engine/input/Input.h"
#include "engine/widgets/InterfaceCamera.h"
#include "engine/widgets/Widgets.h"
#include "tests/support/EngineTest.h"

/// An `EngineTest` with an interface on a screen of 960 by 640, where a unit is a pixel.
class WidgetTest : public EngineTest {
protected:
    WidgetTest() { Display::resize(960, 640); }

    /// Brings a template, given as text, into the interface and lets a frame pass.
    Ref<SceneObject> show(std::string_view templateText) {
        const Ref<SceneObject> object = spawn(templateText, camera);
        frame();
        return object;
    }
    /// The T on the object of that name or path, active or not.
    template<class T> static Ref<T> the(std::string_view name) { return named(name)->get<T>(); }
    static Ref<SceneObject> named(std::string_view name) { return World::find(name, Search::includeInactive); }

    /// A finger at a point that is counted from the middle of the screen, and then a frame.
    void touch(Touch::Phase phase, Vec2 point, int finger = 0) {
        Input::postTouch(finger, phase, Display::size() / 2 + point);
        frame();
    }
    void tapAt(Vec2 point) {
        touch(Touch::Phase::began, point);
        touch(Touch::Phase::ended, point);
    }
    /// Presses, moves in even steps of a frame each, and stays down.
    void slide(Vec2 from, Vec2 to, int steps = 10, int finger = 0) {
        touch(Touch::Phase::began, from, finger);
        for (int i = 1; i <= steps; ++i) touch(Touch::Phase::moved, mix(from, to, 1.f * i / steps), finger);
    }
    /// What the camera would draw now. This needs no display.
    const List<DrawList::Entry*>& gatherDraws() {
        camera->get<Camera>()->gather(draws);
        return draws.entries();
    }

    const Ref<SceneObject> camera = instantiate("UI/Kit/Root")->find("Camera");

private:
    DrawList draws;
};

MATCHER_P(IsNearRect, expected, "") {
    return distance(arg.min(), expected.min()) < 0.01f && distance(arg.max(), expected.max()) < 0.01f;
}
inline auto Covers(float left, float bottom, float width, float height) {
    return IsNearRect(Rect{left, bottom, width, height});
}
