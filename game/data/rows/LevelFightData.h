#pragma once
#include "game/foundation/Engine.h"

namespace Game {

/// The columns of a level that its fight needs.
struct LevelFightData {
    /// A monster that can turn up in any round.
    struct CommonEnemy {
        int m_ID = 0;
        float m_Chance = 0;
        int m_AI = 0;
    };

    LevelFightData() = default;
    explicit LevelFightData(int levelID);

    int EnemyID1 = 0, EnemyRate1 = 0, AI1 = 0;
    int EnemyID2 = 0, EnemyRate2 = 0, AI2 = 0;
    int LevelCharPower = 0; ///< the power that is recommended for a hero
    std::array<CommonEnemy, 2> m_CommonEnemyList;
};

} // namespace Game
