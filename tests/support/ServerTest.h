#pragma once
#include "engine/net/HttpTransfer.h"
#include "tests/support/GameTest.h"
#include "tests/support/PracticeServer.h"

/// A `GameTest` with a practice server of its own, and an interface for the dialogs that requests lead to.
/// Nobody is logged in until `server.logIn()`.
class ServerTest : public GameTest {
protected:
    /// Runs frames until every request is answered, those included that the replies lead to. A stalled one ends by its
    /// time-out.
    void settle() {
        constexpr float patienceSeconds = 120;
        frame();
        EXPECT_TRUE(runUntil([] { return HttpTransfer::runningCount() == 0; }, patienceSeconds))
            << "The requests never end.";
    }

    PracticeServer server;
    /// What windows go below, until another scene is loaded.
    const Ref<SceneObject> camera = instantiate("UI/Root")->find("Camera");
};
