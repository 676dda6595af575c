#pragma once
#include "tests/support/EngineTest.h"

/// Writes "object.handler" into `trace` for everything that happens to it.
class Tracer : public Component {
public:
    static inline List<std::string> trace;
    static std::string takeTrace() { return join(std::exchange(trace, {}), " "); }

    bool ticks = false;  ///< notes the handlers of every frame too, and runs a routine
    std::string failsIn; ///< the handler that raises a fault

    void note(std::string_view what);
    void ring() { note("ring"); }

private:
    static const Type description;

    void whenCreated() override { note("created"); }
    void whenEnabled() override { note("enabled"); }
    void whenStarted() override;
    void whenDisabled() override { note("disabled"); }
    void whenDestroyed() override { note("destroyed"); }
    void whenReparented() override { note("reparented"); }
    void whenPaused(bool paused) override { note(paused ? "paused" : "resumed"); }
    void whenFocused(bool focused) override { note(focused ? "focused" : "unfocused"); }
    void whenQuitting() override { note("quitting"); }
    void physicsUpdate() override { noteTick("physics"); }
    void update() override { noteTick("update"); }
    void lateUpdate() override { noteTick("late"); }
    void drawGui() override { noteTick("gui"); }

    void noteTick(std::string_view what);
    Routine live();
};
