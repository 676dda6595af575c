#include "game/battle/ai/monsters/NPCAI.h"
#include "game/battle/ai/path/AICommon.h"
#include "game/battle/ai/path/Pathfind.h"
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/monster/NPCController.h"
#include "game/battle/dungeon/navigation/GridSystem.h"
#include "game/battle/dungeon/navigation/geometry/MathFormula.h"
#include "game/battle/flow/ZephMainController.h"

void NPCAI::ClearAIList() {
    m_ResList.clear();
    tempLong.clear();
    stIdx = -1;
}

bool NPCAI::MoveToTarget_() {
    pathFindTimer += Elapsed();
    if (monster->IsDead() || !monster->EnabledMove() || monster->CharAnimation()->IsDoAction()) {
        // Or one that was frozen on its way would slide on.
        monster->DoStopMove();
        return false;
    }
    if (pathFindTimer >= pathFindTimerMax || m_ResList.empty()) FindPath_(targetPos);
    return Seek();
}

void NPCAI::FindPath_(Vec3 point) {
    pathFindTimer = 0;
    ClearAIList();
    const Ref<GridSystem> ground = battle->GridSystem();
    Pathfind::AStarPathFind(*monster, point, ground, tempLong, m_ResList);
    stIdx = tempLong.size() - 1;
    if (stIdx >= 0) Pathfind::GetNextShortPath(*ground, tempLong, m_ResList, stIdx, true);
}

bool NPCAI::Seek() {
    AICommon::Seek(m_ResList, *monster);
    if (m_ResList.empty() && stIdx >= 0)
        Pathfind::GetNextShortPath(*battle->GridSystem(), tempLong, m_ResList, stIdx, true);
    return m_ResList.empty();
}

// The treasure goblin

void NPCAI::Escape() {
    if (!Target()) return monster->DoStopMove();
    const float gap = distance(monster->Position(), Target()->Position());
    if (eEscapeState == EEscapeState::None) {
        monster->PrepareGoblinTreasure();
        if (gap > waitDistance) monster->DoStopMove();
        else if (gap < escapeDistance) eEscapeState = EEscapeState::Escape;
        return;
    }
    if (eEscapeState == EEscapeState::Escape) {
        monster->MakeGoblinTreasure();
        ChooseFlight();
        eEscapeState = EEscapeState::Seek;
    }
    if (Seek()) eEscapeState = gap < waitDistance ? EEscapeState::Escape : EEscapeState::None;
}

/// Of the open cells on a circle about it, it takes the one that is farthest from its target.
void NPCAI::ChooseFlight() {
    constexpr int probes = 36;
    const Ref<GridSystem> ground = battle->GridSystem();
    const Vec3 threat = Target()->Position();
    const Grid* best = nullptr;
    float farthest = -1;
    for (int i = 0; i < probes; ++i) {
        const Vec3 direction = Quat::aroundAxis(Vec3::up, 360.f * i / probes) * monster->Face();
        const Grid* cell = ground->GetGrid(monster->Position() + direction * escapeRadius);
        if (!cell || cell->zone != monster->grid()->zone || !cell->AllEdgeClear()) continue;
        const float squared = MathFormula::SqrMagnitude2D(cell->Center(), threat);
        if (squared > farthest) farthest = squared, best = cell;
    }
    if (best) FindPath_(best->Center());
    else logInfo("Cant find a point to Escape .");
}
