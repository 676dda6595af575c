#pragma once
#include "game/foundation/Engine.h"

/// Spares a costly check that badges ask for after every change: it runs at most once a frame.
class FrameMemo {
public:
    /// True when the check is due. Otherwise the last result has to do, and `IsStale` holds from the next frame on.
    bool TakeTurn() {
        m_turnedAway = m_frame == Clocks::frame();
        m_frame = Clocks::frame();
        return !m_turnedAway;
    }
    /// Someone got an old result in an earlier frame, and has to be told if it was wrong.
    bool IsStale() const { return m_turnedAway && m_frame != Clocks::frame(); }

private:
    std::int64_t m_frame = -1;
    bool m_turnedAway = false;
};
