#pragma once
#include "game/foundation/Engine.h"
#include "game/model/quests/QuestTypes.h"

/// A row of the quest table.
class QuestData : public Record {
public:
    using Condition = QuestCondition;
    /// The values of `m_iResetType`.
    enum Family { normal = 0, daily = 1, pvp = 2, skin = 6 };

    explicit QuestData(int id);

    int m_iResetType = normal;
    List<Condition> m_Appear;
    List<Condition> m_Target;
    int m_iRewardID = 0;    ///< of a skin quest: the skin
    std::string m_sVersion; ///< its feature switch; empty for none
};

/// One quest of the player.
class Quest : public Record {
public:
    /// Targets that `progress` has no entry for start at 0.
    Quest(int id, Ref<QuestData> data, List<int> progress = {}, int finish = 0, int daily = 0);

    /// Every target is met. Test `IsQuestClose` first.
    bool IsQuestFinish() const;
    /// Its reward has been taken.
    bool IsQuestClose() const;

    int m_iID;
    List<int> m_Progress; ///< by target
    int m_iFinishTime;
    int m_iDailyFinishTime;
    Ref<QuestData> m_QuestData;
};
