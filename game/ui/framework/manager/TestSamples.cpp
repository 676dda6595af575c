#include "game/ui/framework/manager/TestSamples.h"

#include "game/data/CommonData.h"
#include "game/model/heroes/Hero.h"
#include "game/model/items/Item.h"

DESCRIBE(TestSamples, TestTeam_, TestItemList_, ShowTestBattleReward, ("private"), m_TestTeam, m_TestItemList)

const Dictionary<int, Ref<Hero>>& TestSamples::TestTeam_() {
    for (int place = m_TestTeam.size(); place < 3; ++place) m_TestTeam[place] = make<Hero>(10101, 1, 1, 1);
    return m_TestTeam;
}

const List<Ref<Item>>& TestSamples::TestItemList_() {
    const auto& ids = TheTables().mItemTable.GetIDList();
    for (int i = m_TestItemList.size(); i < std::min(ids.size(), 100); ++i) m_TestItemList.add(make<Item>(ids[i], 1));
    return m_TestItemList;
}

Ref<CUIWindow> TestSamples::ShowTestBattleReward() {
    const Ref<SceneObject> window = ShowWindow("UILocal/Prefabs/UIBattleReward", true, false, false);
    return window ? window->get<CUIWindow>() : nullptr;
}
