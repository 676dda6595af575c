#pragma once
#include "game/ui/framework/CUIWindow.h"

class RowPool;

/// The rules of the ranked lanes or the guilds', with the player's standing and what it earns.
class UIAramRule : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/PVP/UIAramRule";

    /// `group` is a `LaneLadder::Group`; the rank is 0 for none.
    void SettingUI(int group, int myrank);

    Ref<Label> _rule_Text, Standing, _next_Rank_Point;
    Ref<RowPool> MyReward, BestReward;
    Ref<SceneObject> Unranked;

private:
    static const Type description;
};

/// "Silver group, rank 7".
std::string LaneStandingText(int group, int rank);
