/*
 * Copies the fight columns of a level and gathers its two common enemies into one list.
 */
#include "game/data/rows/LevelFightData.h"

#include "game/data/CommonData.h"

Game::LevelFightData::LevelFightData(int levelID) {
    const TableRow level = TheTables().mLevelTable.Row(levelID);
    EnemyID1 = level.Get("EnemyID1", 0);
    EnemyRate1 = level.Get("EnemyRate1", 0);
    AI1 = level.Get("AI1", 0);
    EnemyID2 = level.Get("EnemyID2", 0);
    EnemyRate2 = level.Get("EnemyRate2", 0);
    AI2 = level.Get("AI2", 0);
    LevelCharPower = level.Get("LevelCharPower", 0);
    // Both slots are filled even if the level names no such monster; its id is then 0.
    m_CommonEnemyList = {
        {{EnemyID1, static_cast<float>(EnemyRate1), AI1}, {EnemyID2, static_cast<float>(EnemyRate2), AI2}}};
}
