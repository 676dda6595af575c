#pragma once
#include "game/foundation/Engine.h"

/// The ad network's videos.
class RewardVideo {
public:
    /// The action claims the reward, so it runs only after a video that was watched to its end.
    static void ShowRewardVideo(Action onWatched);
};
