#pragma once
#include "game/ui/framework/manager/ConnectOverlay.h"

class Hero;
class Item;

/// The window manager's sample data, for trying screens out from the console.
class TestSamples : public ConnectOverlay {
public:
    /// Three beginners, by their place in the team.
    const Dictionary<int, Ref<Hero>>& TestTeam_();
    /// One each of the item table's first hundred.
    const List<Ref<Item>>& TestItemList_();
    Ref<CUIWindow> ShowTestBattleReward();

private:
    static const Type description;

    Dictionary<int, Ref<Hero>> m_TestTeam;
    List<Ref<Item>> m_TestItemList;
};
