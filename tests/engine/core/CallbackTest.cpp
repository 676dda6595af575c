#include "tests/support/EngineTest.h"

namespace {

struct Listener : Object {
    std::string heard;
    void hear(int number) { heard += concat(number); }
    void hearTwice(int number) { heard += concat(number, number); }
};

TEST(Callback, KnowsItsTargetAndKeepsItInMemory) {
    auto listener = make<Listener>();
    const Callback<void(int)> hear{listener, &Listener::hear};
    EXPECT_EQ(hear, (Callback<void(int)>{listener, &Listener::hear}));
    EXPECT_NE(hear, (Callback<void(int)>{listener, &Listener::hearTwice}));
    EXPECT_NE(hear, (Callback<void(int)>{make<Listener>(), &Listener::hear}));

    listener = nullptr;
    hear(4);
    EXPECT_EQ(static_cast<Listener*>(hear.target())->heard, "4");
}

TEST(Callback, MayReplaceItselfWhileItRuns) {
    Action action;
    std::string seen;
    action = {nullptr, [&, word = std::string(40, 'x')] {
                  action = nullptr;
                  seen = word;
              }};
    action();
    EXPECT_EQ(seen.size(), 40u);
    EXPECT_THROW(action(), Fault);
    EXPECT_NO_THROW(action.callIfSet());
}

TEST(Event, RunsInOrderAndRemovesTheLastEqualHandler) {
    const auto listener = make<Listener>();
    Event<void(int)> event;
    event += {listener, &Listener::hear};
    event += {listener, [&](int) { listener->heard += "-"; }};
    event += {listener, &Listener::hear};
    event.addOnce({listener, &Listener::hear});
    event(1);
    event -= {listener, &Listener::hear};
    event(2);
    event.removeAllOf(listener.get());
    event(3);
    EXPECT_EQ(listener->heard, "1-12-");
}

TEST(Event, IsRaisedOverASnapshot) {
    const auto listener = make<Listener>();
    Event<void(int)> event;
    event += {nullptr, [&](int) { event.set({listener, &Listener::hearTwice}); }};
    event += {listener, &Listener::hear};
    event(1);
    event(2);
    EXPECT_EQ(listener->heard, "122");
}

} // namespace
