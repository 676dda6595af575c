#pragma once
#include "game/foundation/Completion.h"
#include "game/model/quests/Quest.h"

class CJsonValue;

/// The player's quests and their progress.
class QuestRecord : public Record {
public:
    void LoadQuestList(const Completion& onLoaded);
    /// Replaces every quest by the reply's "record", when it has one.
    void SetQuestList(const CJsonValue& reply);

    List<Ref<Quest>> GetQuestLists() const { return m_Quest.values(); }
    /// The player's present value of a kind of condition.
    static int ConditionValue(int type, int param);

    /// Adds the quests that have become available, and raises progress to the player's present state.
    void Refresh();
    void AddRecord(QuestType type, int param, int value);
    /// Lets the first open quest for any hero's power take a power that beats it.
    void CheckHeroPower(int cpower);
    /// Lets the quests that ask for an item follow the bag; `amount` is negative for what has left it.
    void UseItemRecord(int itemTableID, int amount);
    /// Removes the daily quests; `Refresh` brings them back.
    void DailyReset();

    Dictionary<int, Ref<Quest>> m_Quest;

private:
    const Ref<QuestData>& DataOf(int id);
    /// Sets the progress of every target of the open quests to `change(target, progress)`.
    template<class F> void ChangeOpenTargets(F change);

    Dictionary<int, Ref<QuestData>> m_rows; ///< every refresh looks at all of them
};
