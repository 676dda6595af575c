#pragma once
#include "game/ui/framework/CUIWindow.h"

class Item;

/// An item of the daily reward, with its amount beside it.
class PVPRewardItem : public Component {
public:
    void Init(const Ref<Item>& item);

    Ref<Label> Amount;

private:
    static const Type description;
};

/// The arena's rules, and what the player's rank earns each day. Its opener writes the two ranks.
class UIPVPExplain : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/PVP/PVPExplain";

    void Init(List<Ref<Item>> rewards);

    Ref<Label> historyRanklb, nowRanklb;
    Ref<GridLayout> cugrid;

private:
    static const Type description;
};
