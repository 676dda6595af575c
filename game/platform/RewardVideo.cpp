#include "game/platform/RewardVideo.h"

#include "engine/device/StandIns.h"

void RewardVideo::ShowRewardVideo(Action onWatched) {
    const auto finish = [onWatched](ServiceOutcome outcome) {
        if (outcome == ServiceOutcome::success) onWatched.callIfSet();
        else logInfo("The reward video ended in ", enumeratorName(outcome), ".");
    };
    StandIns::request(PhoneService::rewardVideo, {nullptr, finish});
}
