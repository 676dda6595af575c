#pragma once
#include "game/data/rows/EnemyInfo.h"
#include "game/foundation/Engine.h"

/// One monster of a round that waits to be let in.
struct CreateEnemyInfo {
    CreateEnemyInfo() = default;
    CreateEnemyInfo(const Ref<Game::EnemyInfo>& entry, float attrRate)
        : _pEnemyInfo(entry), _fAttrRate(attrRate), _iNum(entry->m_Num) {}

    Ref<Game::EnemyInfo> _pEnemyInfo;
    /// The battle's force, to which the entry adds its own.
    float _fAttrRate = 0;
    /// How many the entry asked for.
    int _iNum = 0;
};
