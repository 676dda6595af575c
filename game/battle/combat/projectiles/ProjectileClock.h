#pragma once
#include "game/foundation/Engine.h"

/// When a projectile warns, strikes and ends, in seconds of battle time since its launch. A frame brings at most one
/// tick; those that a long frame has passed over follow in the next ones.
struct ProjectileClock {
    /// What is due in one frame.
    struct Due {
        bool warning = false, tick = false, end = false;
    };

    /// In fast forward the ticks come closer together.
    ProjectileClock(float firstTick, float tickInterval, float lifeTime, float timeScale);

    Due Advance(float seconds);
    bool HasReached(double time) const { return fTime + FrameClock::slackSeconds >= time; }
    bool IsExpired() const { return HasReached(fEndTime); }
    float SinceFirstTick() const { return static_cast<float>(fTime - firstActiveTime); }

    double fTime = 0, fEndTime, fActiveTime, fPreActiveTime, firstActiveTime;
    float interval;
};
