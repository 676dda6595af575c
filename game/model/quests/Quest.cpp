#include "game/model/quests/Quest.h"

#include "game/data/CommonData.h"
#include "game/model/quests/QuestProgress.h"

namespace {

/// As many as the table has columns for.
List<QuestCondition> ReadQuestConditions(const TableRow& row, std::string_view kind) {
    List<QuestCondition> conditions;
    for (int n = 1;; ++n) {
        const std::string type = concat(kind, "Type", n), param = concat(kind, "Param", n),
                          value = concat(kind, "Value", n);
        if (!row.Find(type) || !row.Find(param) || !row.Find(value)) return conditions;
        conditions.add({row.Get(type, 0), row.Get(param, 0), row.Get(value, 0)});
    }
}

} // namespace

QuestData::QuestData(int id) {
    const TableRow row = TheTables().mQuestTable.Row(id);
    m_iResetType = row.Get("ResetType", 0);
    m_Appear = ReadQuestConditions(row, "Appear");
    m_Target = ReadQuestConditions(row, "Target");
    m_iRewardID = row.Get("RewardID", 0);
    m_sVersion = row.Get("Version", "");
}

Quest::Quest(int id, Ref<QuestData> data, List<int> progress, int finish, int daily)
    : m_iID(id), m_Progress(std::move(progress)), m_iFinishTime(finish), m_iDailyFinishTime(daily),
      m_QuestData(std::move(data)) {
    m_Progress.resize(std::max(m_Progress.size(), m_QuestData->m_Target.size()));
}

bool Quest::IsQuestFinish() const {
    const List<QuestCondition>& targets = m_QuestData->m_Target;
    for (int i = 0; i < targets.size(); ++i)
        if (!QuestProgress::IsMet(targets[i], m_Progress[i])) return false;
    return true;
}

bool Quest::IsQuestClose() const { return m_Progress.contains(QuestProgress::closed); }
