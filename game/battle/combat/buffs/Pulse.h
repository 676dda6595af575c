#pragma once

/// The beat of a poison or a regeneration: at once, and then whenever a second has passed since the last.
class Pulse {
public:
    void Prime() { ActiveTimeCounter = ActiveTimeLimit; }
    /// True when a beat is due.
    bool Advance(float seconds) {
        ActiveTimeCounter += seconds;
        if (ActiveTimeCounter < ActiveTimeLimit) return false;
        ActiveTimeCounter = 0;
        return true;
    }

private:
    static constexpr float ActiveTimeLimit = 1;

    float ActiveTimeCounter = 0;
};
