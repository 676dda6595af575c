#pragma once
#include "game/foundation/Engine.h"

/// The light that runs round the lottery's ring. It speeds up, stays at full speed until it has a target, slows down,
/// hesitates on the cell before the target, and steps onto it. It knows nothing of widgets: call `Tick` at
/// `ticksPerSecond`, and show `LitCell`.
class LotteryLight {
public:
    enum class GameStage { Normal, Quick, High, Slow, Get, Stop };
    enum class Sound { none, step, arrival };
    static constexpr int cellCount = 16, ticksPerSecond = 60;

    /// It leaves from where it stopped last, and stays at full speed for at least `hightime` stage steps of five ticks.
    void Start(int hightime);
    void StopAt(int cell) { itemgive = cell; }
    /// Goes out at once.
    void Abort() { *this = {}; }
    Sound Tick(Random& chance);

    GameStage Stage() const { return GameStageNow; }
    bool IsRunning() const { return GameStageNow != GameStage::Normal && GameStageNow != GameStage::Stop; }
    /// -1 for none.
    int LitCell() const { return litCell; }

private:
    static constexpr int itemmin = 1, itemmax = 30; ///< ticks between two cells, at full speed and at the start

    Sound MoveOn();
    Sound StepStage(Random& chance);
    void SlowDown(Random& chance);
    Sound Settle();

    GameStage GameStageNow = GameStage::Normal;
    int litCell = -1;
    int itemlight = 0; ///< the cell that is lit next
    int itemgive = -1; ///< the target
    int itemnow = itemmax;
    int ticksOnCell = 0, ticksInStep = 0;
    int stepsAtFullSpeed = 0;  ///< that are still to come
    int slowmoveamount = 0;    ///< how far before the target it begins to brake
    int stepsOfHesitation = 0; ///< that are still to come
    int getlight = 0;          ///< the stage steps that `Get` still lasts
    bool stoping = false;      ///< it is braking
    bool hasMoved = false;     ///< its very first step is silent
};
