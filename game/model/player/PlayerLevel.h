#pragma once
#include "game/model/player/PlayerTopic.h"

/// The player's level, and the experience towards the next.
class PlayerLevel : public PlayerTopic<PlayerLevel> {
public:
    /// Where a gain of experience leads.
    struct ExpGain {
        int levelsGained = 0;
        unsigned exp = 0;    ///< within the level reached
        unsigned maxExp = 0; ///< what that level takes
        friend bool operator==(const ExpGain&, const ExpGain&) = default;
    };

    void SetLevel(int newLevel);
    unsigned EXP() const { return experience; }
    unsigned MaxEXP() const;
    int HeroMaxLevel() const;

    /// The stamina of a level-up is the server's to give. Without a cap the setting "MaxLevel" holds.
    void AddExp(unsigned exp);
    void AddExp(unsigned exp, int maxLevel);
    /// At the cap, and in the table's last row, the experience stops at the level's threshold.
    static ExpGain CalculateExp(int fromLevel, int maxLevel, unsigned exp, unsigned addedExp);

    int level = 1;
    unsigned experience = 0;

private:
    void FetchLevelUpMail(int reachedLevel);
};
