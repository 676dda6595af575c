#include "game/ui/screens/shops/lottery/LotteryLamps.h"

#include "engine/animation/AnimationClip.h"
#include "game/ui/framework/controls/UILightControl.h"

DESCRIBE(LotteryLamps, surroundlight, middlestar, startlight, LightSwitch, StarSwitch, StartSwitch)

void LotteryLamps::whenStarted() {
    constexpr int litEvery = 3;
    for (const List<Ref<UILightControl>>& lamps : {surroundlight, middlestar})
        for (int i = 0; i < lamps.size(); ++i) lamps[i]->setLight(i % litEvery == 0);
}

void LotteryLamps::Rotate(const List<Ref<UILightControl>>& lamps) {
    const bool firstWasLit = lamps.front()->isLight();
    for (int i = 0; i + 1 < lamps.size(); ++i) lamps[i]->setLight(lamps[i + 1]->isLight());
    lamps.back()->setLight(firstWasLit);
}

void LotteryLamps::StartSwitch(const ClipEvent& event) {
    for (int i = 0; i < startlight.size(); ++i) startlight[i]->setLight(i == event.integer);
}
