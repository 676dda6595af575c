#pragma once
#include "game/model/player/Player.h"
#include "tests/game/model/heroes/SmallTablesTest.h"
#include "tests/support/PracticeServer.h"

/// A `SmallTablesTest` whose requests get the replies that the test dictates; the server's own tables aren't these.
class ScriptedRepliesTest : public SmallTablesTest {
protected:
    ScriptedRepliesTest() {
        instantiate("UI/Root");
        server.logIn();
    }

    /// Has `send` make its request, lets that reply arrive, and answers the parameters that went out, as JSON.
    template<class F> std::string exchange(std::string_view action, std::string reply, F send) {
        server.order(concat("answer ", action, " ", replaceAll(reply, "\n", "")));
        send();
        frames(2);
        return toJson(server.requests(action).back()["params"]);
    }

    PracticeServer server;
    Player& player = ThePlayer();
    /// `done` counts here.
    int successes = 0, failures = 0;
    const Completion done{Action(nullptr, [this] { ++successes; }),
                          Completion::FailureHandler(nullptr, [this](const std::string&) { ++failures; })};
};
