/*
 * A listener bound to a component goes silent when that component is destroyed, while later
 * listeners still hear the event; after three were added and one died, size() counts two.
 */
#include "tests/support/EngineTest.h"

namespace {

class Listening : public EngineTest {};

TEST_F(Listening, EndsWithTheComponentAndHoldsUpNobodyBehindIt) {
    Event<void()> changed;
    List<std::string> heard;
    const auto listen = [&](std::string name) {
        const Ref<Component> listener = SceneObject::create(name)->add<Component>();
        changed += {listener, [&heard, name] { heard.add(name); }};
        return listener;
    };
    const Ref<Component> closed = listen("closed");
    listen("open");

    closed->object().destroyNow();
    changed();
    EXPECT_THAT(heard, ElementsAre("open"));

    listen("new");
    EXPECT_EQ(changed.size(), 2);
}

} // namespace
