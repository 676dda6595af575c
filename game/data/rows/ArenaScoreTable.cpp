/*
 * Copies one row of a level's kill scores into plain fields.
 */
#include "game/data/rows/ArenaScoreTable.h"

#include "game/data/CommonData.h"

ArenaScoreTable::ArenaScoreTable(int levelID, int rowIndex) : LevelID(levelID) {
    const TableRow row = TheTables().mArenaScore.Row(levelID, rowIndex);
    Type = row.Get("Type", EType::None);
    TypeArg = row.Get("TypeArg", 0);
    Score = row.Get("Score", 0);
    // -1 stands for a cell without a value; `Acter` then stays `All`.
    if (const int acter = row.Get("Acter", -1); acter != -1) Acter = static_cast<EActerType>(acter);
}
