#include "game/battle/ai/core/SearchTurn.h"

namespace {

/// Of those who were refused in one frame.
struct Refusals {
    std::int64_t frame = -2;
    std::int64_t oldestSearchFrame = 0;
};

/// Of this frame and the one before, by whether the frame's number is odd.
Refusals& RefusalsOf(std::int64_t frame) {
    static std::array<Refusals, 2> refusals;
    return refusals[frame & 1];
}

} // namespace

bool SearchTurn::IsOurTurn() const {
    const std::int64_t lastFrame = Clocks::frame() - 1;
    const Refusals& waiting = RefusalsOf(lastFrame);
    return waiting.frame != lastFrame || lastSearchFrame <= waiting.oldestSearchFrame;
}

void SearchTurn::NoteRefusal() const {
    Refusals& waiting = RefusalsOf(Clocks::frame());
    if (waiting.frame != Clocks::frame() || lastSearchFrame < waiting.oldestSearchFrame)
        waiting = {Clocks::frame(), lastSearchFrame};
}
