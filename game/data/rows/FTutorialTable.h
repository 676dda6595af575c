#pragma once
#include "game/foundation/Engine.h"

/// When a list of scripted tasks starts in a battle: a row of "FTutorial".
class FTutorialTable : public Object {
public:
    enum class ETiming {
        None,
        EnterRoom,
        RoundStart,
        FocusExit,
        BreakAction,
        RoundPrepare,
        RoundComplete,
        DestroyDObject,
        InterActChest,
        FirstCanInterActCutsceneObject,
        OpeningDragonIn,
        GoblinIn,
        GoblinOut,
        EnemyDead,
        ARAM
    };
    enum class EType {
        None,
        Tutorial, ///< only when the level is played for the first time
        Story,
    };

    FTutorialTable(int levelID, int rowIndex);

    int LevelID = 0;
    ETiming eTiming = ETiming::None;
    std::int64_t TimingArg = 0; ///< the room, round or monster that the timing is about
    int FContentID = 0;
    EType eType = EType::None;
};
