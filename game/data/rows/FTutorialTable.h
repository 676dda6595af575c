#pragma once
#include "game/data/rows/FContentTable.h"

/// When a list of scripted tasks starts in a battle: a row of "FTutorial". It also keeps how far they have run.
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

    using TaskAction = Callback<void(const FContentTable& task, EType rowKind)>;

    FTutorialTable(int levelID, int rowIndex);

    bool IsDone() const { return index == FContents.size(); }
    /// Hands the next task to `action`.
    void Update(const TaskAction& action);
    /// Marks the tasks before that one as done, without running them.
    void JumpTo(int taskIndex);
    void Reset();
    bool Contains(FContentTable::ETask task, int taskArg) const { return Contains(task, taskArg, taskArg, taskArg); }
    /// Some task of that kind has one of these as its first argument.
    bool Contains(FContentTable::ETask task, int taskArg, int taskArg2, int taskArg3) const;
    void Load(PreloadSet& assets, PreloadSet& sounds);

    int LevelID = 0;
    ETiming eTiming = ETiming::None;
    std::int64_t TimingArg = 0; ///< the room, round or monster that the timing is about
    int FContentID = 0;
    EType eType = EType::None;
    List<Ref<FContentTable>> FContents;
    int index = 0; ///< of the next task
};
