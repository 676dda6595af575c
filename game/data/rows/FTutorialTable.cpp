#include "game/data/rows/FTutorialTable.h"

#include "game/data/CommonData.h"

FTutorialTable::FTutorialTable(int levelID, int rowIndex) : LevelID(levelID) {
    const TableRow row = TheTables().mFTutorialTable.Row(levelID, rowIndex);
    eTiming = row.Get("Timing", ETiming::None);
    TimingArg = row.Get<std::int64_t>("TimingArg", 0);
    FContentID = row.Get("FContentID", 0);
    eType = row.Get("Type", EType::None);
}
