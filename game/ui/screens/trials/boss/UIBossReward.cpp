#include "game/ui/screens/trials/boss/UIBossReward.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/model/items/Item.h"
#include "game/ui/framework/WindowParts.h"
#include "game/ui/framework/lists/EntryList.h"
#include "game/ui/framework/lists/RowPool.h"

DESCRIBE(UIBossReward, Btn_PlayerReward, Btn_GuildReward, Btn_FinalAttackReward, Rewards)
DESCRIBE(UIBossRewardSlot, itemSlot, rankLabel, topLabel, uiSprite)

List<BossReward> UIBossReward::RewardsOf(UIType type) {
    constexpr int lastBlow = 0, everybodyElse = 999'999'999;
    CommonData& tables = TheTables();
    GUtTableKey1<int>& table = type == UIType::OnGuildReward ? tables.mBossGuildReward : tables.mBossPlayerReward;
    List<BossReward> rewards;
    for (const int rank : table.GetIDList())
        if ((rank == lastBlow) == (type == UIType::OnFinalAttackReward) && rank < everybodyElse)
            rewards.add({rank, tables.GetRewardList(table.GetValue(rank, "Reward", 0))});
    return rewards;
}

void UIBossReward::Initialize() {
    Btn_PlayerReward->onClick += {this, [this] { ShowTab(UIType::OnPlayerReward); }};
    Btn_GuildReward->onClick += {this, [this] { ShowTab(UIType::OnGuildReward); }};
    Btn_FinalAttackReward->onClick += {this, [this] { ShowTab(UIType::OnFinalAttackReward); }};
    ShowTab(UIType::OnPlayerReward);
}

void UIBossReward::ShowTab(UIType type) {
    MarkChosenTab({Btn_PlayerReward, Btn_GuildReward, Btn_FinalAttackReward}, static_cast<int>(type));
    Rewards->Show<UIBossRewardSlot>(RewardsOf(type), [type](UIBossRewardSlot& row, const BossReward& reward) {
        row.Init(reward.Items, reward.rank, type);
    });
}

void UIBossRewardSlot::Init(const List<Ref<Item>>& items, int rank, UIBossReward::UIType type) {
    using enum UIBossReward::UIType;
    constexpr int firstBadge = 8, cells = 4;
    List<Ref<Item>> shown = items;
    shown.resize(std::min(items.size(), cells));
    itemSlot->ShowItems(shown);
    uiSprite->setSprite(concat("ID_UI_p336_a", firstBadge + static_cast<int>(type)));
    topLabel->setKey(type == OnFinalAttackReward ? "UI321013" : "UI321012");
    rankLabel->setText(type == OnFinalAttackReward ? Translations::text("UI321016")
                                                   : FillText(rank == 1 ? "UI140001" : "UI140005", {{"%rank", rank}}));
}
