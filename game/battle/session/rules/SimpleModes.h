#pragma once
#include "game/battle/session/rules/Manager.h"

namespace Game {
class EnemyInfo;
}

namespace FightingBehavior {

/// No clock and no revival: a fallen team has lost.
class Pyramid : public Manager {
protected:
    void BindMethods() override;

private:
    static const Type description;
};

/// The endless dungeon has the same rules.
class Unlimited : public Pyramid {
    static const Type description;
};

/// So has an expedition, whose server also hears what is left of the heroes, or where they fell.
class Expedition : public Pyramid {
    static const Type description;

    void BindMethods() override;
    void OnLose() const;
    void OnSaveFinishedData_(ValueMap& finishedData) const;
};

/// A guild's instance: every monster adds to a score, which is reported however the battle ends.
class GuildCopies : public Manager {
public:
    static constexpr int highestScore = 1000;

    int GetScore() const { return Score; }
    void SetScore(int score) { Score = std::clamp(score, 0, highestScore); }
    void AddScore(int score);
    /// Makes the entry's monster one of that difficulty.
    static void ReplaceForce(Game::EnemyInfo& info, int force);

private:
    static const Type description;

    void BindMethods() override;
    void Init() override;
    void ShowUI_();
    void Win();
    void OnPCAllDead_(const Ref<PCController>& lastHero);
    void TimeOut();

    int Score = 0;
};

/// It ends when the boss or the team falls. The damage is what counts, so nobody wins or loses.
class WorldBoss : public Manager {
    static const Type description;

    void BindMethods() override;
    static void End();
};

} // namespace FightingBehavior
