#pragma once

/// When a step button that is held down acts again: after a wait in every frame. The wait is longest the first time.
class StepRepeat {
public:
    /// Call one of these in every frame. `Hold` says whether the button acts in it.
    bool Hold(float seconds) {
        time += seconds;
        return time > 0.5f + delate;
    }
    void Rest() {
        if (time > 0) delate = 0.1f;
        time = 0;
    }

private:
    float time = 0;
    float delate = 0.5f;
};
