/*
 * Adds handler notes to the shared trace, with the per-frame ones subject to ticks.
 */
#include "tests/engine/scene/Tracer.h"

DESCRIBE(Tracer, ticks, failsIn, note, ring)

void Tracer::note(std::string_view what) {
    trace.add(concat(object().name, ".", what));
    // The note is already in the trace, so a failing handler still shows up there.
    if (what == failsIn) throw Fault("on purpose");
}

void Tracer::noteTick(std::string_view what) {
    if (ticks) note(what);
}

void Tracer::whenStarted() {
    note("started");
    if (ticks) run(live());
}

Routine Tracer::live() {
    for (;;) {
        co_await frameEnd();
        note("frameEnd");
        co_await nextFrame();
        note("routine");
    }
}
