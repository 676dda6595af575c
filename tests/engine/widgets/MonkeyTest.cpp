#include "engine/widgets/input/PointerEvents.h"
#include "engine/widgets/input/Pointers.h"
#include "tests/support/WidgetTest.h"

namespace {

/// Operates the gallery at random, while its handlers hide, move and destroy its parts.
class MonkeyTest : public WidgetTest {
protected:
    void openGallery() {
        if (gallery) gallery->destroyNow();
        gallery = instantiate("UI/Gallery", camera);
        const Action meddler{nullptr, [this] { meddle(); }};
        for (const Ref<TouchArea>& area : gallery->allBelow<TouchArea>()) {
            PointerEvents& events = *area->object().add<PointerEvents>();
            for (auto* event : {&events.onHoverOver, &events.onSelect, &events.onDeselect, &events.onPress,
                                &events.onRelease, &events.onClick, &events.onDragOver})
                *event += meddler;
        }
        for (const auto& each : gallery->allBelow<Toggle>()) each->onChange += meddler;
        for (const auto& each : gallery->allBelow<Slider>()) each->onChange += meddler;
        for (const auto& each : gallery->allBelow<TextField>()) each->onChange += meddler;
        for (const auto& each : gallery->allBelow<Panel>()) each->onClipMoved += meddler;
        for (const auto& each : gallery->allBelow<ScrollView>()) each->onDragStarted += meddler;
    }

    void meddle() {
        const List<Ref<TouchArea>> areas = World::all<TouchArea>();
        if (areas.empty() || chance.fraction() > 0.2f) return;
        const Ref<TouchArea> other = chance.pick(areas);
        const Ref<SceneObject> victim = &(Pointers::selected() ? Pointers::selected() : other)->object();
        switch (chance.range(0, 6)) {
        case 0: return victim->destroyNow();
        case 1: return victim->setActive(false);
        case 2: return victim->setParent(gallery == victim ? camera : gallery);
        case 3: return Pointers::select(other);
        case 4: return gallery->destroyNow();
        default: return other->object().destroyNow();
        }
    }

    void act() {
        const Vec2 point = Vec2{chance.range(80.f, 880.f), chance.range(120.f, 580.f)};
        const Key key = List{Key::down, Key::right, Key::enter, Key::backspace, Key::f1}[chance.range(0, 5)];
        const int finger = chance.range(0, 2);
        switch (chance.range(0, 8)) {
        case 0: return Input::postMouseMove(point), Input::postScroll(1);
        case 1: return Input::postKeyDown(key), Input::postKeyUp(key), Input::postText("x");
        case 2:
        case 3: return Input::postTouch(finger, Touch::Phase::began, lastPoints[finger] = point);
        case 4: return Input::postTouch(finger, Touch::Phase::moved, lastPoints[finger] = point);
        default: return Input::postTouch(finger, Touch::Phase::ended, lastPoints[finger]);
        }
    }

    Ref<SceneObject> gallery;
    Vec2 lastPoints[2];
    Random chance;
};

// A fault that is logged fails the test, as does a stale access.
TEST_F(MonkeyTest, NoHandlerCanPullTheInterfaceFromUnderAFinger) {
    for (int step = 0; step < 6000; ++step) {
        if (!gallery || step % 100 == 0) openGallery();
        act();
        frame();
        if (step % 10 == 0) gatherDraws();
    }
}

} // namespace
