#pragma once
#include "game/battle/characters/actors/ActorTypes.h"
#include "game/battle/session/rules/PVP.h"

class MineController;

namespace FightingBehavior {

/// The battle for a mine. Every blow on a rune stone pushes one shared occupation towards the striker's side, and the
/// bar follows it slowly. While the bar is past a threshold, that side scores each second; a full bar goes back to the
/// middle. The first side to show 100 points wins, and the player loses when time runs out.
class Mine : public PVP {
public:
    static constexpr int maxScore = 100;

    /// Positive towards the player.
    void ChangeOccupyValue(std::int64_t value);
    /// What the leading side gains each second.
    int CalculateScore() const;

    /// A side's points. Those of a second are shown one by one within the next.
    struct Score {
        /// These two say whether `shown` has changed.
        bool Add(int points);
        bool CountUp(float seconds);

        int reached = 0, shown = 0;
        float stepSeconds = 0, sinceStep = 0;
    };
    Score playerScore, enemyScore;
    int occupyValue = 0;
    /// The bar: 0 is all the opponent's, 1 all the player's.
    float displayRate = 0.5f;

private:
    static const Type description;

    void BindMethods() override;
    void Init() override;
    void update() override;

    void UpdateScores(float seconds);
    void ShowScores() const;
    void ReturnToMiddle(float seconds);
    void FollowOccupation();
    void SetScoringSide(CampType side);
    void ShowFullBar();
    List<Ref<MineController>> Runes() const;

    void TimeOut();
    void EndDisplay();
    Routine ShowOutcome(Ref<MineController> rune);

    /// From the settings: the thresholds, of which the last is the full bar, and the points for each.
    List<int> onOccupyValue, addScore;
    /// The occupation that the bar shows.
    int displayValue = 0;
    CampType scoringSide = CampType::None;
    float addScoreTime = 0;
    /// The seconds since the bar was full, while it goes back.
    std::optional<float> toZeroTime;
};

} // namespace FightingBehavior
