#pragma once
#include "game/ui/screens/relic/tabs/RelicGrowthPanel.h"

struct RelicLadder;

/// The tab of a `RelicLadder`. It offers one try or ten, or in their place the break that is due.
class RelicLadderPanel : public RelicGrowthPanel {
public:
    void onOneUp() { Climb(1); }
    void onTenUp() { Climb(10); }
    void OnBreak();

    Ref<SceneObject> StepGo, BreakGo;
    Ref<Label> Rate, DustCost, CoinCost;
    Ref<Button> oneUPBtn, tenUPBtn, BreakBtn;

protected:
    void whenCreated() override;
    void Draw() override;

    virtual const RelicLadder& Ladder() const = 0;
    /// What heads the attributes of the relic at its step; before a break, and after it.
    virtual std::string StepTitle(const Relic& relic) const = 0;
    virtual std::string BreakTitle(const Relic& relic, bool isBroken) const = 0;

    /// Part of the show. `before` is how many star marks the relic had; it may have as many still.
    virtual void ShowNewStars(int /*before*/) {}

    /// How long the show of a try lasts.
    float trySeconds = 2;

private:
    static const Type description;

    void Climb(int tries);
};

/// The tab of a relic's level.
class UIRelicLvR : public RelicLadderPanel {
private:
    static const Type description;

    const RelicLadder& Ladder() const override;
    std::string StepTitle(const Relic& relic) const override;
    std::string BreakTitle(const Relic& relic, bool isBroken) const override;
};

/// The tab of a relic's stars, which are drawn ten to a break.
class UIRelicStarR : public RelicLadderPanel {
public:
    Ref<Sprite> NowStar;
    Ref<Label> NowStarRank;
    /// Those just won flash up where `NowStar` will have them.
    List<Ref<SceneObject>> sfx_star;

private:
    static const Type description;

    void Draw() override;
    void ShowNewStars(int before) override;
    const RelicLadder& Ladder() const override;
    std::string StepTitle(const Relic& relic) const override;
    std::string BreakTitle(const Relic& relic, bool isBroken) const override;
};
