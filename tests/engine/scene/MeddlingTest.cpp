/*
 * Plays random changes to the scene from inside its own handlers. Meddler's handlers pass through
 * hear(), which checks the order and then calls the shared meddle action, and that may change the
 * scene again and so call further handlers before the first returns. The flags of a Meddler must
 * hold at any depth of this nesting.
 */
#include "engine/scene/Scenes.h"
#include "tests/support/EngineTest.h"

// Handlers that change the scene while it is telling them something.

namespace {

/// Does something to the scene in every handler, by chance, and checks the order in which it is told things.
class Meddler : public Component {
public:
    static inline Action meddle;
    static inline int alive = 0;

    void poke() { hear(isCreated && !isDestroyed()); }
    void leave() { destroyNow(); }

private:
    static const Type description;

    void whenCreated() override {
        ++alive;
        // The flag is set while the argument is evaluated, before hear() can meddle. A nested
        // handler thus finds the new state; the other handlers do the same.
        hear(!std::exchange(isCreated, true));
    }
    void whenEnabled() override {
        const bool wasOff = !std::exchange(isOn, true);
        // run() logs an error on an inactive object.
        if (object().isActive()) run(wander());
        hear(isCreated && wasOff);
    }
    void whenStarted() override { hear(isOn && !std::exchange(isStarted, true)); }
    void whenDisabled() override { hear(std::exchange(isOn, false)); }
    void whenReparented() override { hear(isOn); }
    void whenDestroyed() override {
        --alive;
        hear(isCreated && !isOn);
    }
    void update() override { hear(isOn && isStarted); }

    Routine wander() {
        co_await nextFrame();
        hear(object().isActive());
        co_await frameEnd();
        hear(object().isActive());
    }
    void hear(bool isInOrder) {
        EXPECT_TRUE(isInOrder) << StackTrace::here().text();
        meddle.callIfSet();
    }

    bool isCreated = false, isOn = false, isStarted = false;
};
DESCRIBE(Meddler, poke, leave)

class MeddlingTest : public EngineTest {
protected:
    // The action is static and captures locals of the test, so it must not outlast it.
    ~MeddlingTest() override { Meddler::meddle = nullptr; }

    void changeSomething() {
        const List<Ref<Meddler>> all = World::all<Meddler>(Search::includeInactive);
        if (all.size() < 12) spawn("A\n  + Meddler\n  + Meddler\n  B\n    + Meddler\n    C\n      + Meddler");
        // The list was taken before spawn, so it can still be empty after it.
        if (all.empty()) return;
        const Ref<Meddler> victim = chance.pick(all);
        const Ref<SceneObject> object = &victim->object(), other = &chance.pick(all)->object();
        switch (chance.range(0, 12)) {
        case 0: return object->destroyNow();
        case 1: return object->destroy();
        case 2: return victim->destroyNow();
        case 3: return victim->setEnabled(!victim->isEnabled());
        case 4: return object->setActive(false);
        case 5: return object->destroyChildren();
        case 6: return object->setSiblingIndex(0);
        case 7: return void(object->send("poke"));
        // An object can't go below its own descendant, so it moves to the top instead.
        case 8: return object->setParent(other->isWithin(*object) ? nullptr : other);
        // The limit keeps copies of whole subtrees from piling up.
        case 9: return void(all.size() < 40 ? instantiate(object, other) : nullptr);
        default: return object->setActive(true);
        }
    }

    Random chance;
};

TEST_F(MeddlingTest, HandlersKeepTheirOrderWhateverTheyDoToTheScene) {
    int allowed = 0;
    Meddler::meddle = {nullptr, [&] {
                           // From 20, the counter allows 19 nested changes in a round, which ends
                           // the recursion.
                           if (chance.fraction() < 0.4f && --allowed > 0) changeSomething();
                       }};
    for (int i = 0; i < 1500 && !HasFailure(); ++i) {
        allowed = 20;
        changeSomething();
        frame();
    }
    // The final load has to clear the scene undisturbed, so that alive can be checked against 0.
    Meddler::meddle = nullptr;
    Scenes::load("Gallery");
    frame();
    EXPECT_EQ(Meddler::alive, 0);
}

TEST_F(MeddlingTest, AMessageReachesTheComponentAfterOneThatLeaves) {
    const Ref<SceneObject> object = spawn("A\n  + Meddler\n  + Meddler");
    EXPECT_TRUE(object->send("leave"));
    EXPECT_THAT(object->components(), IsEmpty());
}

} // namespace
