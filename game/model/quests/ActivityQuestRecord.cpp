#include "game/model/quests/ActivityQuestRecord.h"

#include "engine/widgets/text/Translations.h"
#include "game/model/Feedback.h"
#include "game/model/ModelRequest.h"
#include "game/model/items/Item.h"
#include "game/model/items/SentItems.h"
#include "game/model/quests/QuestProgress.h"
#include "game/session/ServerClock.h"

namespace {

bool IsCounting(const ActivityQuest& quest) { return !quest.isClose() && !quest.isFullTarget() && quest.isLimitOpen(); }

void ReadDeadline(ActivityDeadline& deadline, const CJsonValue& entry) {
    deadline.HasEndTime = entry.Contains("ET");
    if (deadline.HasEndTime) deadline.EndTime = ServerClock::ServerTimeIn(entry.Get<double>("ET"));
}

Ref<ActivityQuest> ReadActivityQuest(const CJsonValue& entry) {
    const auto quest = make<ActivityQuest>();
    const auto number = [&entry](std::string_view member) { return entry.Get<int>(member); };
    quest->order = number("O");
    quest->questID = number("I");
    quest->content = entry.Get("Ct", "");
    quest->getType = number("GT"), quest->getParam = number("GP"), quest->getValue = number("GV");
    quest->limitType = number("LT"), quest->limitParam = number("LP"), quest->limitValue = number("LV");
    quest->targetType = number("TT"), quest->targetParam = number("TP"), quest->targetValue = number("TV");
    quest->guideType = static_cast<QuestData::Guide>(number("gT"));
    quest->guideValue = number("gV");
    quest->m_value = number("V");
    quest->rewardList = SentItems::FromAmounts(entry["R"]);
    return quest;
}

} // namespace

void ActivityQuestRecord::loadActivityQuest(const Completion& done) {
    loadActivityQuest(ModelRequest::LoadingText(), done);
}

void ActivityQuestRecord::loadActivityQuest(const std::string& connectText, const Completion& done) {
    ModelRequest("quest/getactivityquestlist", ValueMap{{"language", Translations::language()}})
        .WithText(connectText)
        .Send(this, &ActivityQuestRecord::Read, done);
}

void ActivityQuestRecord::SortActivityQuestMap() {
    List<int> ids = ActivityQuestMap.keys();
    std::ranges::sort(ids);
    const auto unsorted = std::exchange(ActivityQuestMap, {});
    for (const int id : ids) ActivityQuestMap[id] = unsorted.at(id);
}

void ActivityQuestRecord::AddRecord(QuestType type, int param, int value) {
    for (const auto& [uid, quest] : record)
        if (quest->targetType == static_cast<int>(type) && IsCounting(*quest))
            quest->m_value = QuestProgress::AfterReport(quest->Target(), quest->m_value, {type, param, value});
    Badges::AnnounceToListeners(UpdateHintType::eActivityQuest);
}

void ActivityQuestRecord::Refresh() {
    QuestProgress::PresentValues present;
    for (const auto& [uid, quest] : record)
        if (IsCounting(*quest))
            quest->m_value = QuestRules::Raised(quest->Target(), quest->m_value, present.Of(quest->Target()));
}

Ref<ActivityQuest> ActivityQuestRecord::get7DayLastQuest(int mainID) const {
    const Ref<ActivityQuestMain> main = ActivityQuestMap.valueOr(mainID);
    if (!main) return nullptr;
    Ref<ActivityQuestSub> newest;
    for (const Ref<ActivityQuestSub>& sub : main->activityQuestSubList)
        if (!sub->activityQuestTabList.empty()) newest = sub;
    if (!newest) return nullptr;
    for (const Ref<ActivityQuestTab>& tab : newest->activityQuestTabList)
        for (const Ref<ActivityQuest>& quest : tab->activityQuestList)
            if (!quest->isClose()) return quest;
    return nullptr;
}

std::string ActivityQuestRecord::getSubTitle(int mainID, int subID) const {
    const Ref<ActivityQuestSub> sub = FindSub(mainID, subID);
    return sub ? sub->title : "";
}

std::string ActivityQuestRecord::getTabTitle(int mainID, int subID, int tabID) const {
    if (const Ref<ActivityQuestSub> sub = FindSub(mainID, subID))
        for (const Ref<ActivityQuestTab>& tab : sub->activityQuestTabList)
            if (tab->tabID == tabID) return tab->title;
    return "";
}

bool ActivityQuestRecord::checkNotify() const {
    return std::ranges::any_of(ActivityQuestMap, [](const auto& main) { return main.value->Notify; });
}

ActivityQuestRecord::Phases ActivityQuestRecord::PhasesOf(const ActivityQuestMain& main) const {
    Phases phases;
    for (const auto& [uid, quest] : record)
        phases.doneCount += quest->mainID == main.mainID && (quest->isClose() || quest->isFullTarget());
    if (main.questCount > 0) phases.percent = phases.doneCount * 100 / main.questCount;

    for (const int phase : main.phaseList) {
        const List<Ref<Item>>& reward = main.phaseRewardList.at(phase);
        const int amount = reward.empty() ? 0 : reward[0]->Amount;
        if (phases.percent < phase) {
            phases.nextPhase = phase;
            phases.amountAtNext = phases.amountNow + amount;
            break;
        }
        if (const int* collected = phaseRecord.find(main.mainID); collected && *collected >= phase) continue;
        phases.reached.add(phase);
        phases.amountNow += amount;
    }
    return phases;
}

void ActivityQuestRecord::CollectPhases(const ActivityQuestMain& main, const Action& onShown) {
    const Phases phases = PhasesOf(main);
    const auto read = [this, mainID = main.mainID, phases, onShown](const CJsonValue& reply) -> Result<> {
        if (!reply["reward"].isMap()) return ModelRequest::Lacks("the reward");
        if (!phases.reached.empty()) phaseRecord[mainID] = phases.reached.back();
        Present::Rewards(SentItems::FromAmounts(reply["reward"]), onShown);
        return {};
    };
    ModelRequest("quest/finishactivityquestphase",
                 ValueMap{{"index", main.mainID}, {"phase", phases.percent}, {"nowcount", phases.doneCount}})
        .Send(read, {});
}

Ref<ActivityQuestMain> ActivityQuestRecord::NewMain(int mainID) {
    const auto main = make<ActivityQuestMain>();
    main->mainID = mainID;
    if (mainID == builtInID) {
        main->title = Translations::text("UI220014");
        main->iconName = "ID_UI_p291";
    }
    return main;
}

// On each level, the members whose names are numbers hold the level below.
void ActivityQuestRecord::Read(const CJsonValue& reply) {
    ActivityQuestMap.clear();
    record.clear();
    for (const auto& [mainID, entry] : CJsonValue::Numbered(reply["ActivityQuest"]))
        ActivityQuestMap[mainID] = ReadMain(mainID, CJsonValue::CreateFromObject(entry));
    phaseRecord = CJsonValue::NumberedIntegers(reply["ActivityQuestPhaseRecord"]);
    loadStatisicActivityQuest();
    onLoaded();
}

Ref<ActivityQuestMain> ActivityQuestRecord::ReadMain(int mainID, const CJsonValue& entry) {
    const Ref<ActivityQuestMain> main = NewMain(mainID);
    main->title = entry.Get("T", main->title);
    main->iconName = entry.Get("I", main->iconName);
    main->phaseIconName = entry.Get("PRI", "");
    main->questCount = entry.Get<int>("QC");
    ReadDeadline(*main, entry);
    for (const auto& [phase, reward] : CJsonValue::Numbered(entry["PR"]))
        main->phaseRewardList[phase] = SentItems::FromAmounts(reward);
    main->phaseList = main->phaseRewardList.keys();
    std::ranges::sort(main->phaseList);

    for (const auto& [subID, sub] : CJsonValue::Numbered(entry.Root()))
        main->activityQuestSubList.add(ReadSub(mainID, subID, CJsonValue::CreateFromObject(sub)));
    SortByOrder(main->activityQuestSubList);
    return main;
}

Ref<ActivityQuestSub> ActivityQuestRecord::ReadSub(int mainID, int subID, const CJsonValue& entry) {
    const auto sub = make<ActivityQuestSub>();
    sub->subID = subID;
    sub->title = entry.Get("T", "");
    sub->content = entry.Get("Ct", "");
    ReadDeadline(*sub, entry);
    // Whichever stands later decides: that is how the server has pages sorted by the time that is left.
    for (const auto& [name, member] : entry.GetMap())
        if (name == "O" || name == "ET") sub->order = CJsonValue::Cast<int>(member);

    for (const auto& [tabID, tab] : CJsonValue::Numbered(entry.Root()))
        sub->activityQuestTabList.add(ReadTab(mainID, subID, tabID, CJsonValue::CreateFromObject(tab)));
    SortByOrder(sub->activityQuestTabList);
    return sub;
}

Ref<ActivityQuestTab> ActivityQuestRecord::ReadTab(int mainID, int subID, int tabID, const CJsonValue& entry) {
    const auto tab = make<ActivityQuestTab>();
    tab->tabID = tabID;
    tab->title = entry.Get("T", "");
    tab->order = entry.Get<int>("O");
    for (const auto& [uid, member] : entry.GetMap()) {
        if (!member.isMap()) continue;
        const Ref<ActivityQuest> quest = ReadActivityQuest(CJsonValue::CreateFromObject(member));
        quest->uid = uid;
        quest->mainID = mainID, quest->subID = subID, quest->tabID = tabID;
        tab->activityQuestList.add(record[uid] = quest);
    }
    tab->sortQuest();
    return tab;
}

Ref<ActivityQuestSub> ActivityQuestRecord::FindSub(int mainID, int subID) const {
    if (const Ref<ActivityQuestMain> main = ActivityQuestMap.valueOr(mainID))
        for (const Ref<ActivityQuestSub>& sub : main->activityQuestSubList)
            if (sub->subID == subID) return sub;
    return nullptr;
}
