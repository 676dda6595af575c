#pragma once
#include "game/foundation/Engine.h"

class CharController;
class NPCController;
class ZephMainController;
namespace Game {
class EnemyInfo;
class RoundInfo;
} // namespace Game

/// The monsters of a round that are still to come. One comes in a frame, for as long as fewer than the round's limit
/// are alive; the forced ones come first and heed no limit. In the lane mode both sides' minions come, at a steady
/// beat.
///
/// A monster whose pool is empty for the moment waits for its turn again. One that can never be made is given up
/// and counts as killed, so that the room can end.
class EnemyWaves : public Object {
public:
    explicit EnemyWaves(ZephMainController& battle);

    void Queue(const Ref<Game::RoundInfo>& round);
    /// The step of each frame.
    void Pop();
    /// The mission is over. The player's own minions still come.
    void CallOffEnemies();

    bool HasQueuedEnemies() const { return !_pEnemyQueue.empty(); }
    bool HasEnemiesToCome() const { return !_pEnemyQueue.empty() || !_listForceEnemy.empty(); }
    /// As many have come as can for now.
    bool HasFilledTheField();
    int LimitOf(const Game::RoundInfo& round);

    /// The sign on a monster's bar that says it counts for the mission.
    static void MarkAsTarget(CharController& monster, bool isTarget);

private:
    /// An entry for each monster, so a row of five is in it five times.
    using Entries = List<Ref<Game::EnemyInfo>>;

    bool IsMissionTarget(const Game::EnemyInfo& entry) const;
    void PopForAMission();
    void PopForTheLanes();
    /// Nothing when the first must wait, or has been given up.
    Ref<NPCController> PopFirstOf(Entries& queue);

    Ref<ZephMainController> battle;
    Ref<Game::RoundInfo> m_round;
    Entries _pEnemyQueue, _pArmyQueue, _listForceEnemy;
    /// On the scaled clock.
    double _lastPopEnemyTime = 0;
    std::int64_t lastRoundID = 0;
};
