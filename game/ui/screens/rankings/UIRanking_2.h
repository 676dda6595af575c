#pragma once
#include "game/ui/screens/rankings/RankingWindow.h"

/// The leaderboards, a board for each tab. The own row changes the list between the best and those just ahead.
class UIRanking_2 : public RankingWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Ranking/UIRanking_2";

    void Initialize() override;
    void MakeLeftBroad(int tab, int sub) override;
    void switchList();

private:
    static const Type description;

    int RankCodeOf(int tab) const override { return tab == 0 ? 0 : tab + 1; }
    bool HasDetail(const std::string& board) const override;
    bool OffersRivals() const override { return true; }
};
