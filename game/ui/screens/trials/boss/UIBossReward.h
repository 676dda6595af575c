#pragma once
#include "game/ui/framework/CUIWindow.h"

class EntryList;
class Item;
class RowPool;

/// What a bracket of ranks earns.
struct BossReward {
    int rank = 0; ///< the last of the bracket
    List<Ref<Item>> Items;
};

/// What the world boss pays: by the player's damage, by the guild's, and for the last blow.
class UIBossReward : public CUIWindow {
public:
    enum class UIType { OnPlayerReward, OnGuildReward, OnFinalAttackReward };
    static constexpr std::string_view Path = "UILocal/Prefabs/Boss/UIBossReward";

    static List<BossReward> RewardsOf(UIType type);
    void Initialize() override;

    Ref<Button> Btn_PlayerReward, Btn_GuildReward, Btn_FinalAttackReward;
    Ref<EntryList> Rewards;

private:
    static const Type description;

    void ShowTab(UIType type);
};

/// A row of that window.
class UIBossRewardSlot : public Component {
public:
    void Init(const List<Ref<Item>>& items, int rank, UIBossReward::UIType type);

    Ref<RowPool> itemSlot;
    Ref<Label> rankLabel, topLabel;
    Ref<Sprite> uiSprite;

private:
    static const Type description;
};
