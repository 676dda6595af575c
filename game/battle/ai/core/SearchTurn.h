#pragma once
#include "game/foundation/Engine.h"

/// Keeps one AI's place in the queue for the battle's one path search a frame.
///
/// AIs ask in the same order in every frame, so one that never finds its way would take every search. Therefore, of
/// those who were refused in a frame, the one that searched longest ago goes first in the next.
class SearchTurn {
public:
    /// `takeSearch` claims the frame's search, and answers false when it has gone. It is only asked when it is our
    /// turn.
    template<class F> bool Take(F takeSearch) {
        if (IsOurTurn() && takeSearch()) return lastSearchFrame = Clocks::frame(), true;
        NoteRefusal();
        return false;
    }

private:
    bool IsOurTurn() const;
    void NoteRefusal() const;

    std::int64_t lastSearchFrame = -1;
};
