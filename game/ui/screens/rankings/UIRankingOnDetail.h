#pragma once
#include "game/ui/framework/CUIWindow.h"
#include "game/ui/screens/rankings/RankingRows.h"

class Hero;
class UIHeroIcon;

/// One row of a leaderboard in detail, with that player's heroes.
class UIRankingOnDetail : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Ranking/UIRankingOnDetail";

    void SetPlayer(const RankBlock& row, RankTitles titles);
    /// The first three are shown; tapping one opens its page, only to be looked at.
    void SetHero(const List<Ref<Hero>>& heroes);

    Ref<PlayerPlate> Plate;
    Ref<Label> L_GuildName, L_Score, L_Scoring, L_Rank, L_Ranking;
    List<Ref<UIHeroIcon>> _HeroList;

private:
    static const Type description;
};
