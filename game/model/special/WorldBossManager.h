#pragma once
#include "game/foundation/Completion.h"

/// The player's fight against the boss that all players of a server share.
class WorldBossManager : public Record {
public:
    // Unfinished: these two read only what the end of an interrupted battle needs.
    void GetWorldBoss(const Completion& done);
    void ClearWorldBoss(std::int64_t damage, bool finished, const Completion& done);
    bool IsBossLive() const { return m_isBossLive; }

    /// What the boss has left, as the server has told it for this battle.
    std::optional<std::int64_t> BossHP;
    int PlayerDamage = 0; ///< dealt in the current battle
    // Unfinished: the record's own class; nothing sets it yet.
    Ref<Record> BossRecord;

private:
    bool m_isBossLive = false;
};
