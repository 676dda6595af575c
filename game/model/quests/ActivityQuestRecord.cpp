#include "game/model/quests/ActivityQuestRecord.h"

#include "engine/widgets/text/Translations.h"
#include "game/model/Feedback.h"
#include "game/model/ModelRequest.h"
#include "game/model/quests/QuestProgress.h"

bool ActivityQuest::IsCounting() const {
    return progress != QuestProgress::closed && !QuestProgress::IsMet(Target(), progress) &&
           QuestProgress::PresentValue(static_cast<QuestType>(limitType), limitParam) >= limitValue;
}

void ActivityQuestRecord::loadActivityQuest(const Completion& onLoaded) {
    loadActivityQuest(ModelRequest::LoadingText(), onLoaded);
}

void ActivityQuestRecord::loadActivityQuest(const std::string& connectText, const Completion& onLoaded) {
    ModelRequest("quest/getactivityquestlist", ValueMap{{"language", Translations::language()}})
        .WithText(connectText)
        .Send(this, &ActivityQuestRecord::Read, onLoaded);
}

void ActivityQuestRecord::AddRecord(QuestType type, int param, int value) {
    for (const auto& [uid, quest] : record)
        if (quest->targetType == static_cast<int>(type) && quest->IsCounting())
            quest->progress = QuestProgress::AfterReport(quest->Target(), quest->progress, type, param, value);
    Badges::AnnounceToListeners(UpdateHintType::eActivityQuest);
}

void ActivityQuestRecord::Refresh() {
    QuestProgress::PresentValues present;
    for (const auto& [uid, quest] : record)
        if (quest->IsCounting())
            quest->progress = QuestProgress::Raised(quest->Target(), quest->progress, present.Of(quest->Target()));
}

// Activities hold sub tabs, and those hold tabs: in each, the members whose names are numbers.
void ActivityQuestRecord::Read(const CJsonValue& reply) {
    record.clear();
    for (const auto& [mainID, activity] : CJsonValue::Numbered(reply["ActivityQuest"]))
        for (const auto& [subID, subTab] : CJsonValue::Numbered(activity))
            for (const auto& [tabID, tab] : CJsonValue::Numbered(subTab)) ReadTab(mainID, subID, tabID, tab);
    phaseRecord = CJsonValue::NumberedIntegers(reply["ActivityQuestPhaseRecord"]);
}

void ActivityQuestRecord::ReadTab(int mainID, int subID, int tabID, const Value& tab) {
    for (const auto& [uid, member] : CJsonValue::GetMap(tab)) {
        if (!member.isMap()) continue;
        const CJsonValue entry = CJsonValue::CreateFromObject(member);
        ActivityQuest& quest = *(record[uid] = make<ActivityQuest>());
        quest.uid = uid;
        quest.mainID = mainID;
        quest.subID = subID;
        quest.tabID = tabID;
        quest.questID = entry.Get<int>("I");
        quest.limitType = entry.Get<int>("LT");
        quest.limitParam = entry.Get<int>("LP");
        quest.limitValue = entry.Get<int>("LV");
        quest.targetType = entry.Get<int>("TT");
        quest.targetParam = entry.Get<int>("TP");
        quest.targetValue = entry.Get<int>("TV");
        quest.progress = entry.Get<int>("V");
    }
}

bool ActivityQuestRecord::HasActivity(int mainID) const {
    return std::ranges::any_of(record, [mainID](const auto& quest) { return quest.value->mainID == mainID; });
}
