#pragma once
#include "game/foundation/Engine.h"

class HUDLevelInfo;
class HUDMissionInfo;
namespace Game {
class RoundInfo;
}

/// Runs the rounds of the current room: it explains each round's mission, lets its monsters in wave by wave, counts
/// them as they fall, and tells the room when the last round is over.
class ZephFightingState : public Component {
public:
    void SetupUI(const Ref<HUDMissionInfo>& missionBar, const Ref<HUDLevelInfo>& levelInfo);

    // Rounds

    void RestartRound();
    void RoomDone();
    /// No round is left in this room.
    bool IsCompleted() const;
    bool CanQuitGame() const { return IsCompleted(); }
    void ReadyQuitFighting();
    /// No monster is still making its entrance.
    bool AllEnemyPop() const;

    // Deaths

    void EnemyDead(int monsterID, int score, const Action& makeTreasure, bool isGoblin);
    void AddKillCount();
    /// What the modes do about a dead monster.
    void OnEnemyDeadA(int monsterID, const Action& makeTreasure);
    void OnEnemyDeadB(int monsterID, const Action& makeTreasure);
    /// Starts the finishing shots when this death has decided the battle.
    void FinalShowHandle(Vec3 deathPosition, bool isHero);
    void PVPFinish(Vec3 deathPosition);
    int MissionTargetID() const;
    int RoundKillCount() const;

    // The treasure goblin and the chests

    void GoblinPopOut();
    void SetChestDropFinished();
    bool ChestDropFinished() const;
    void ResetChestIn();

    Ref<Game::RoundInfo> m_pRoundInfo;
    int KillCount = 0;
    /// How far the round's mission has come.
    int KillTarget = 0;
    int DestroyedDObjectCount = 0, CurrRoomDestroyedDObjectCount = 0;
    bool IsFinalMissionComplete = false;
    bool IntoGoblinCanceled = false;
    /// Raised once, when the first monsters of a room have made their entrance.
    Event<void()> onEnemyPopEnd;

private:
    static const Type description;
};
