#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

#include <array>

class TreasureObject;
namespace engine {
class ClipPlayer;
class ParticleEmitter;
} // namespace engine

/// The counters of the gold and the items that the party has collected. The totals are the `DropManager`'s; the
/// counters lag behind them on purpose, until a spark has flown from the treasure to its counter.
class HUDPlayerRewards : public Component {
public:
    /// Outside a battle it hides itself.
    void Init();
    /// `project` takes a point of the world to the HUD.
    void ShowPickSFX(const Ref<TreasureObject>& treasure, const Callback<Vec3(Vec3)>& project);
    void GetReward(bool isGold);
    /// The gold rolls up to its total from now on.
    void MoneyCountStart();
    /// The items go up by one.
    void UpdateRewardAmount();
    /// The items jump to their total.
    void SetRewardAmountToCurrent();
    /// These two also let the gold roll.
    void SetAmountToCurrent();
    void UpdateAmount();
    /// For a resumed battle, without any show.
    void LoadCurrentCount(int moneyCount, int itemCount);
    /// Where the sparks fly to.
    Vec3 CalculateMoneyPoint() const { return FlightEnd(*MoneyPoint, gold); }
    Vec3 CalculateItemPoint() const { return FlightEnd(*ItemPoint, items); }

    /// How far the gold on show moves in one frame when it is that far behind.
    static int GoldStep(int behind) { return behind > 1000 ? 10 : behind > 500 ? 3 : 1; }

    Ref<engine::Panel> Panel;
    /// The counters, gold first; each has a label below it.
    List<Ref<SceneObject>> qualityLevel;
    /// A flight ends at the sum of the places of `TargetPosition`, its counter and its point.
    Ref<SceneObject> TargetPosition, MoneyPoint, ItemPoint;
    /// The parent of the sparks.
    Ref<SceneObject> PickSFXFolder;
    Ref<ParticleEmitter> MoneyParticle, ItemParticle;
    Ref<ClipPlayer> MoneyAnimation, ItemAnimation;

private:
    enum Counter { gold, items };
    static const Type description;

    void update() override;

    Vec3 FlightEnd(const SceneObject& point, Counter counter) const;
    void ShowCount(Counter counter, int count);

    std::array<Ref<Label>, 2> qualityLable;
    std::array<int, 2> currQualityCount{};
    bool canUpdateMoneyLabel = false;
};
