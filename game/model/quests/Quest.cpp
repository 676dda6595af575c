#include "game/model/quests/Quest.h"

#include "game/data/CommonData.h"

QuestData::QuestData(int id) {
    const TableRow row = TheTables().mQuestTable.Row(id);
    m_sIconName = row.Get("Icon", "");
    m_sNameID = row.Get("NameID", "");
    m_sTipID = row.Get("ContentID", "");
    m_sPriorityDaily = m_sPriorityNormal = row.Get("Priority", 0);
    m_iResetType = m_sMissionType = row.Get("ResetType", 0);
    m_Appear = QuestRules::ConditionsOf(row, "Appear");
    m_Target = QuestRules::ConditionsOf(row, "Target");
    m_iRewardID = row.Get("RewardID", 0);
    m_GuideType = row.Get("GuideType", Guide::None);
    m_iGuideValue = row.Get("GuideValue", 0);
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
        if (!QuestRules::IsMet(targets[i], m_Progress[i])) return false;
    return true;
}

bool Quest::IsQuestClose() const { return m_Progress.contains(QuestRules::closed); }

QuestCondition Quest::FirstTarget() const { return m_QuestData->m_Target.valueOr(0); }
