#pragma once
#include "game/foundation/Engine.h"

class EnemyWaves;
class HUDLevelInfo;
class HUDMissionInfo;
class TreasureGoblin;
class ZephMainController;
namespace Game {
class RoundInfo;
}

/// Runs the rounds of the current room while the controller is in `FIGHTING`.
///
/// A round is a row of the table "Round": a mission, such as "defeat 8 imps", and the monsters that come for it.
///
///     RestartRound       explains the mission
///     StartMission_      1.5 s later: `EnemyWaves` lets the monsters in, one a frame, while there is room for them
///     EnemyDead          each death goes to the mode's rules, which as a rule hand it back to `OnEnemyDeadA`
///     MissionCompleted_  when enough have fallen; 3 s later the next round is explained
///
/// When no round is left the room is done, and its doors open. Beside the rounds, a `TreasureGoblin` may turn up, a
/// chest may pop in after the first mission, and the battle's last death starts the finishing shots.
class ZephFightingState : public Component {
public:
    void SetupUI(const Ref<HUDMissionInfo>& missionBar, const Ref<HUDLevelInfo>& levelInfo);

    // Rounds

    /// A room has been entered whose rounds are still to come.
    void AwaitRounds() { _iFightingFlow = Flow::settingUp; }
    void RestartRound();
    void MissionCompleted_();
    void RoomDone();
    /// No round is left in this room.
    bool IsCompleted() const { return _iFightingFlow == Flow::roomDone; }
    bool CanQuitGame() const { return IsCompleted(); }
    void ReadyQuitFighting() { _iFightingFlow = Flow::roomDone; }
    /// No monster is still making its entrance.
    bool AllEnemyPop() const;
    /// How many of the round's monsters may be alive at once.
    int GetEnemyLimit(const Game::RoundInfo& round);
    void StartTimer();

    // Deaths

    void EnemyDead(int monsterID, int score, const Action& makeTreasure, bool isGoblin);
    /// One has gone alive: the goblin, or a minion whose time was up. It counts for nothing, but may have been the
    /// last.
    void EnemyLeft(Vec3 place);
    void AddKillCount();
    /// What a mode may do about a dead monster: count it when it is the mission's target, or count every one and end
    /// the mission only with the last.
    void OnEnemyDeadA(int monsterID, const Action& makeTreasure);
    void OnEnemyDeadB(int monsterID, const Action& makeTreasure);
    /// Starts the finishing shots when this death has decided the battle.
    void FinalShowHandle(Vec3 deathPosition, bool isHero);
    void PVPFinish(Vec3 deathPosition);
    /// -1 for any monster.
    int MissionTargetID() const;
    int RoundKillCount() const { return _iRoundKillCount; }

    // The treasure goblin and the chests

    bool isPopingIntoGoblin() const;
    void GoblinPopOut();
    void SetChestDropFinished() { _chestDropFinished = true; }
    bool ChestDropFinished() const { return _chestDropFinished; }
    /// The chest has come, and no other will.
    void ResetChestIn() { chestIn = true; }
    /// Picks up what the player has tapped in this frame.
    void PickTreasures();

    Ref<Game::RoundInfo> m_pRoundInfo;
    Ref<HUDMissionInfo> m_pHUDMession;
    int KillCount = 0;
    /// How far the round's mission has come.
    int KillTarget = 0;
    int DestroyedDObjectCount = 0, CurrRoomDestroyedDObjectCount = 0;
    bool IsFinalMissionComplete = false;
    /// Set by whoever wants a goblin that is on its way to stay away.
    bool IntoGoblinCanceled = false;
    /// A duel has been decided; a mode of several duels clears it.
    bool alreadyPVPFinish = false;
    /// Raised once, when the first monsters of a room have come in behind the black page.
    Event<void()> onEnemyPopEnd;

private:
    enum class Flow { settingUp, mission, missionDone, roomDone };
    /// The places in a round's `m_DescriptionIDs`.
    enum MissionText { explanation, goal, progress, leftOver, completion };

    /// The pause between two rounds.
    static constexpr float _fMissionWait = 3;
    static const Type description;

    void whenCreated() override;
    void update() override;

    void ExplainMission_();
    void StartMission_();
    Routine TimeCallNextRound(float waitSeconds);
    void UpdateMission();
    bool IsHoldOut() const;
    /// Of a round with a time limit.
    int SecondsLeft() const;
    void TutorialHandle();
    /// No enemy is alive, and none is to come.
    bool IsNobodyLeft() const;
    Routine RoomDone_();

    // ZephFightingStateMissions.cpp
    /// Empty when the round has no such text.
    std::string TextOf(MissionText which) const;
    void Announce(MissionText which, bool clearsOthers = false);
    void DisplayMissionProgress_();
    void ShowNonMissionMsg_();
    Routine ChestIn();
    bool ChestInChance() const;
    bool MustTheChestWait() const;
    Routine FinalShow_(Vec3 deathPosition);
    void ShowPVPFinish();

    Ref<ZephMainController> m_pMainController;
    Ref<HUDLevelInfo> m_pHUDLevelInfo;
    Ref<EnemyWaves> waves;
    Ref<TreasureGoblin> goblin;
    Flow _iFightingFlow = Flow::settingUp;
    int _iRoundKillCount = 0;
    /// When the mission's progress was last shown, on the scaled clock.
    double _fDisplayMissionTime = 0;
    /// On the battle clock.
    double missionStartTime = 0;
    /// The room whose end has been paid, or is about to be.
    std::string roomID;
    bool isTutorialTrigger = false, _isFinalShowing = false;
    /// Whether the line about the monsters left over may be shown, and whether it is.
    bool isNeedShowNonMissionMsg = false, doShow = false;
    bool _chestDropFinished = false, chestIn = false;
};
