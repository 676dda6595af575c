#include "engine/widgets/text/Translations.h"
#include "game/data/CommonData.h"
#include "game/model/activities/StaticActivityQuest.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/quests/ActivityQuestRecord.h"
#include "game/rules/ActivityRules.h"

// The built-in activities as pages, tabs and quests. Their ids are those of their rows, negated, which keeps them apart
// from the server's.
namespace {

using BuiltInPage = StaticActivityQuest::StaticActivitySubType;

/// The growth fund comes first, then free stamina, then the others, and all before the server's pages.
int OrderOfBuiltInPage(int row) {
    if (row == static_cast<int>(BuiltInPage::GrowGift)) return -3;
    return row == static_cast<int>(BuiltInPage::FreeStamina) ? -2 : -std::max(row, 0);
}

bool IsFundBought(int tabRow) { return ThePlayer().staticactivituquest->CheckGrowOpen(tabRow); }

std::string TextOfCell(const TableRow& row, std::string_view column) {
    const std::string key = row.Get(column, "");
    return key.empty() ? "" : Translations::text(key);
}

Ref<ActivityQuest> BuiltInStep(int stepRow) {
    const TableRow row = TheTables().mStaticActivityQuestTable.Row(stepRow);
    const auto step = make<ActivityQuest>();
    step->questID = step->order = stepRow;
    step->m_staticActivityTargetType = row.Get("TargetType", ActivityQuest::BuiltInTarget::None);
    step->content = TextOfCell(row, "Content");
    step->targetValue = row.Get("TargetValue", 0);
    step->guideType = row.Get("GuideType", QuestData::Guide::None);
    step->guideValue = row.Get("GuildValue", 0);
    step->Vip = row.Get("VIP", 0);
    step->VipRate = row.Get("VIPAdditionGiftRate", 0);
    step->rewardList = TheTables().GetRewardList(row.Get("RewardID", 0));
    return step;
}

} // namespace

void ActivityQuestRecord::loadStatisicActivityQuest() {
    ActivityQuestMap.tryAdd(builtInID, NewMain(builtInID));
    ActivityQuestMain& main = *ActivityQuestMap.at(builtInID);
    main.activityQuestSubList.removeIf([](const Ref<ActivityQuestSub>& sub) { return sub->subID < 0; });
    setTableData(main);
    SortByOrder(main.activityQuestSubList);
    SortActivityQuestMap();
}

void ActivityQuestRecord::setTableData(ActivityQuestMain& main) {
    CommonData& data = TheTables();
    for (const int id : data.mStaticAcivitySubTable.GetIDList()) {
        const TableRow row = data.mStaticAcivitySubTable.Row(id);
        List<int> tabRows{row.Get("Tab_1", 0), row.Get("Tab_2", 0), row.Get("Tab_3", 0)};
        tabRows.removeIf([](int tabRow) { return tabRow == 0; });
        const bool isIdleFund = id == static_cast<int>(BuiltInPage::GrowGift) &&
                                !StaticActivityQuest::IsAnyFundOnSale() && std::ranges::none_of(tabRows, IsFundBought);
        if (row.Get("Active", 0) == 0 || isIdleFund) continue;

        ActivityQuestSub& sub = *main.activityQuestSubList.add(make<ActivityQuestSub>());
        sub.subID = -id;
        sub.title = TextOfCell(row, "Title");
        sub.content = TextOfCell(row, "Content");
        sub.order = OrderOfBuiltInPage(id);
        for (const int tabRow : tabRows)
            if (data.IsVersionEnable(data.mStaticAcivityTabTable.GetValue(tabRow, "Version", 0)) ||
                IsFundBought(tabRow))
                sub.activityQuestTabList.add(setTableDataSub(sub.subID, tabRow));
    }
}

Ref<ActivityQuestTab> ActivityQuestRecord::setTableDataSub(int subID, int tabRow) {
    const TableRow row = TheTables().mStaticAcivityTabTable.Row(tabRow);
    const auto tab = make<ActivityQuestTab>();
    tab->tabID = -tabRow;
    tab->title = TextOfCell(row, "TabTitle");
    tab->textureName = row.Get("TabTexture", "");
    tab->btnContent = TextOfCell(row, "ButtonContent");
    tab->guideType = row.Get("GuideType", QuestData::Guide::None);
    tab->guideValue = row.Get("GuildValue", 0);

    int earlierRow = 0;
    for (const int stepRow : ActivityRules::StepsOf(row.Get("QuestList", ""))) {
        ActivityQuest& step = *tab->activityQuestList.add(BuiltInStep(stepRow));
        step.subID = subID;
        step.tabID = tab->tabID;
        step.prequestID = std::exchange(earlierRow, stepRow);
    }
    tab->sortQuest();
    return tab;
}
