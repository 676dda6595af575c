#pragma once
#include "game/foundation/Engine.h"

/// Spares a costly check that badges ask for after every change: it runs at most once a frame.
template<class T> class FrameMemo {
public:
    /// The result of `check`; the last one when that has run in this frame already.
    template<class F> const T& Get(F check) {
        if (m_frame == Clocks::frame()) {
            m_wasReused = true;
            return m_result;
        }
        m_frame = Clocks::frame();
        const bool wasReused = std::exchange(m_wasReused, false);
        const T old = std::exchange(m_result, check());
        m_misled |= wasReused && old != m_result;
        return m_result;
    }

    /// True once when a result that was handed out in an earlier frame has turned out wrong. Ask in every frame.
    template<class F> bool TakeCorrection(F check) {
        if (m_wasReused && m_frame != Clocks::frame()) Get(check);
        return std::exchange(m_misled, false);
    }

private:
    T m_result{};
    std::int64_t m_frame = -1;
    bool m_wasReused = false;
    bool m_misled = false;
};
