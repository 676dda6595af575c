#include "game/ui/screens/shops/lottery/LotteryLight.h"

void LotteryLight::Start(int hightime) {
    constexpr int settlingSteps = 14;
    GameStageNow = GameStage::Quick;
    itemnow = itemmax;
    itemgive = -1;
    stepsAtFullSpeed = hightime;
    getlight = settlingSteps;
    stoping = false;
}

LotteryLight::Sound LotteryLight::Tick(Random& chance) {
    constexpr int ticksOfAStep = 5;
    if (!IsRunning()) return Sound::none;
    const bool moves = GameStageNow != GameStage::Get && ++ticksOnCell >= itemnow;
    const Sound moved = moves ? MoveOn() : Sound::none;
    ticksInStep = (ticksInStep + 1) % ticksOfAStep;
    const Sound staged = ticksInStep == 0 ? StepStage(chance) : Sound::none;
    return staged != Sound::none ? staged : moved;
}

LotteryLight::Sound LotteryLight::MoveOn() {
    ticksOnCell = 0;
    litCell = itemlight;
    itemlight = (itemlight + 1) % cellCount;
    return std::exchange(hasMoved, true) ? Sound::step : Sound::none;
}

LotteryLight::Sound LotteryLight::StepStage(Random& chance) {
    if (GameStageNow == GameStage::Get) return Settle();
    if (GameStageNow == GameStage::Slow) {
        SlowDown(chance);
    } else if (GameStageNow == GameStage::Quick) {
        itemnow = std::max(itemnow - 4, itemmin);
        if (itemnow == itemmin) GameStageNow = GameStage::High;
    } else if (--stepsAtFullSpeed <= 0 && itemlight == itemgive) {
        // A step is five cells at this speed, so it comes by every one of the sixteen.
        slowmoveamount = chance.range(1, 4);
        GameStageNow = GameStage::Slow;
    }
    return Sound::none;
}

void LotteryLight::SlowDown(Random& chance) {
    if (stoping) {
        itemnow = std::min(itemnow + 4, 2 * itemmax);
        if (itemlight != itemgive) return;
        stepsOfHesitation = chance.range(2, 5);
        GameStageNow = GameStage::Get;
    } else if (itemnow > itemmax / 2) {
        stoping = (itemgive - itemlight + cellCount) % cellCount == slowmoveamount;
    } else {
        itemnow += 2;
    }
}

LotteryLight::Sound LotteryLight::Settle() {
    const bool rests = getlight % 3 == 2;
    if (--getlight == 0) GameStageNow = GameStage::Stop;
    if (rests || stepsOfHesitation-- > 0 || !std::exchange(stoping, false)) return Sound::none;
    litCell = itemgive;
    return Sound::arrival;
}
