#pragma once
#include "game/foundation/Engine.h"

namespace GLib {

/// A stopwatch on the real clock, with an optional interval for loops that poll. It runs from its creation.
class GUtTimer {
public:
    GUtTimer() = default;
    explicit GUtTimer(float intervalSeconds) : m_fInterval(intervalSeconds) {}
    /// Takes the interval only, and starts anew.
    GUtTimer(const GUtTimer& rhs) : m_fInterval(rhs.m_fInterval) {}
    GUtTimer& operator=(const GUtTimer&) = default;

    float Seconds() const { return static_cast<float>(Clocks::real() - m_startSeconds); }
    /// With `beCorrecting` the start moves on by exactly one interval, so that a loop doesn't drift by its lateness.
    void Reset(bool beCorrecting = false) {
        m_startSeconds = beCorrecting ? m_startSeconds + m_fInterval : Clocks::real();
    }

    /// Whether the interval has run out; never while disabled or without an interval.
    bool OnTime() const { return m_bEnable && (m_fInterval == 0 || (m_fInterval > 0 && Seconds() >= m_fInterval)); }
    /// The share of the interval that has run; it goes on past 1.
    float Percent() const { return m_fInterval > 0 ? Seconds() / m_fInterval : 0; }

    bool Enable() const { return m_bEnable; }
    void Enable(bool b) { m_bEnable = b; }
    /// In seconds; below 0 there is none.
    float Interval() const { return m_fInterval; }
    void Interval(float fInv) { m_fInterval = fInv; }

    /// Blocks the calling thread, which is never the main thread.
    static void Sleep(float fSeconds);

private:
    double m_startSeconds = Clocks::real();
    float m_fInterval = -1;
    bool m_bEnable = true;
};

} // namespace GLib
