#pragma once
#include "game/ui/screens/rankings/RankingWindow.h"

/// The older leaderboard window, whose tabs unfold into a board for each entry. Nothing opens it any more.
class UIRanking : public RankingWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/Ranking/UIRanking";

    void Initialize() override;
    /// Selecting the selected tab folds or unfolds it.
    void MakeLeftBroad(int tab, int sub) override;

    List<Ref<Rank_Menu>> InButton;
    Ref<SceneObject> TabView;

private:
    static const Type description;

    /// Answers the place of the last one.
    Vec3 PlaceEntries(Vec3 tabPlace, int selected);

    bool again = false; ///< the selected tab is folded
    Vec3 m_viewStart;
};
