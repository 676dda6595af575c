#include "game/ui/screens/pvp/lanes/UIAramRule.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/model/items/Item.h"
#include "game/rules/LaneLadder.h"
#include "game/ui/framework/lists/RowPool.h"

DESCRIBE(UIAramRule, _rule_Text, Standing, _next_Rank_Point, MyReward, BestReward, Unranked)

namespace {

std::string NextGroupText(int group) {
    if (group == LaneLadder::guilds) return "";
    if (group >= LaneLadder::diamond) return Translations::text("UI20270");
    return FillText("UI20268", {{"%point", TheTables().GetSetting(LaneLadder::ThresholdOf(group + 1))}});
}

} // namespace

std::string LaneStandingText(int group, int rank) {
    constexpr std::array keys{"UI20271", "UI20263", "UI20264", "UI20265", "UI20266"};
    if (rank == 0) return Translations::text("UI20255");
    return FillText(keys[std::clamp<int>(group - LaneLadder::guilds, 0, keys.size() - 1)], {{"%rank", rank}});
}

void UIAramRule::SettingUI(int group, int myrank) {
    const auto rewardOf = [group](int rank) {
        const int rewardID = LaneLadder::RewardID(TheTables(), group, rank);
        return rewardID == 0 ? List<Ref<Item>>() : TheTables().GetRewardList(rewardID);
    };
    _rule_Text->setKey(group == LaneLadder::guilds ? "UI20262" : "UI20261");
    Standing->setText(LaneStandingText(group, myrank));
    _next_Rank_Point->setText(NextGroupText(group));
    MyReward->ShowItems(rewardOf(myrank));
    Unranked->setActive(myrank == 0);
    BestReward->ShowItems(rewardOf(1));
}
