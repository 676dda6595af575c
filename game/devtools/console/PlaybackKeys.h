#pragma once
#include "game/foundation/Engine.h"

/// The keys that steer game time in a development build, and the read-out that shows what they have done:
/// P pauses, [ and ] slow down and speed up, and the backslash runs one frame.
class PlaybackKeys {
public:
    /// In every frame in which nobody is typing. `fps` sets how fast a held key accelerates.
    void Update(float fps);
    void Draw(int depth) const;

private:
    /// The time factor that the keys ask for in this frame, if any.
    std::optional<float> ReadKeys(float fps);

    int pressFrames = 0;
    /// In real time: when a held key begins to repeat, and until when the read-out stays.
    double keyDownTime = 0, displayTime = 0;
};
