/*
 * Steps through a list of scripted tasks, with `index` as the only record of progress. `Update`
 * hands out one task for each call, `JumpTo` goes the same way without an action, and `Reset`
 * starts over.
 */
#include "game/data/rows/FTutorialTable.h"

#include "game/data/CommonData.h"

FTutorialTable::FTutorialTable(int levelID, int rowIndex) : LevelID(levelID) {
    const TableRow row = TheTables().mFTutorialTable.Row(levelID, rowIndex);
    eTiming = row.Get("Timing", ETiming::None);
    TimingArg = row.Get<std::int64_t>("TimingArg", 0);
    FContentID = row.Get("FContentID", 0);
    eType = row.Get("Type", EType::None);
    FContents = TheTables().GetFContents(FContentID);
}

void FTutorialTable::Update(const TaskAction& action) {
    if (IsDone()) return;
    FContentTable& task = *FContents[index];
    // While the action runs, `index` still points at this task and its `IsDone` isn't set yet.
    action.callIfSet(task, eType);
    task.IsDone = true;
    ++index;
}

// From index 1, `JumpTo(3)` marks tasks 1 and 2. It never goes back, and it stops at the end of
// the list.
void FTutorialTable::JumpTo(int taskIndex) {
    while (index < taskIndex && !IsDone()) Update({});
}

void FTutorialTable::Reset() {
    index = 0;
    for (const Ref<FContentTable>& task : FContents) task->Reset();
}

bool FTutorialTable::Contains(FContentTable::ETask task, int taskArg, int taskArg2, int taskArg3) const {
    return FContents.findIf([&](const Ref<FContentTable>& each) {
        return each->eTask == task &&
               (each->TaskArg == taskArg || each->TaskArg == taskArg2 || each->TaskArg == taskArg3);
    });
}

void FTutorialTable::Load(PreloadSet& assets, PreloadSet& sounds) {
    for (int i = FContents.size() - 1; i >= 0; --i) FContents[i]->Load(assets, sounds);
}
