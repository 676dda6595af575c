#pragma once
#include "game/foundation/Completion.h"
#include "game/model/quests/Quest.h"

class CJsonValue;
class Item;

/// The player's quests and their progress.
///
/// Only the login loads them. From then on the record keeps step with the server by itself: reports and present values
/// move progress as `QuestRules` says, rows of the quest table join when their conditions hold, and a new day drops the
/// daily ones. A quest whose reward has been taken stays, closed.
class QuestRecord : public Record {
public:
    void LoadQuestList(const Completion& onLoaded);
    /// Replaces every quest by the reply's "record", when it has one.
    void SetQuestList(const CJsonValue& reply);

    List<Ref<Quest>> GetQuestLists() const { return m_Quest.values(); }
    /// The open quests of a family whose feature switch is on, by id and without the chests.
    List<Ref<Quest>> GetOpenQuests(int resetType) const;
    bool IsQuestClear(int id) const;
    static bool IsQuestAppear(const Quest& q);
    /// The player's present value of a kind of condition.
    static int ConditionValue(int type, int param);

    // Progress

    /// Adds the quests that have become available, and raises progress to the player's present state.
    void Refresh();
    void AddRecord(QuestType type, int param, int value);
    /// Lets the first open quest for any hero's power take a power that beats it.
    void CheckHeroPower(int cpower);
    /// Raises the quest's first target for the expedition's best level that is below `level`.
    static void CheckexpeditionLevel(Quest& q, int level);
    /// Lets the quests that ask for an item follow the bag; `amount` is negative for what has left it.
    void UseItemRecord(int itemTableID, int amount);
    /// Removes the daily quests; `Refresh` brings them back.
    void DailyReset();

    // Rewards (QuestRecordRewards.cpp). They are credited and shown, and `onShown` runs when the player has seen them.

    void FinishQuest(int id, const Action& onShown);
    /// Those quests, and then all of their family that have become finished by it, until none is left or a request
    /// fails. What was gathered by then is shown at once.
    void FinishAllQuests(const List<int>& ids, int resetType, const Action& onShown);
    /// Today's gifts of the player's daily packs.
    static void CollectDailyPacks(const Action& onShown);
    /// A meal of the table "free_stamina".
    static void TakeMeal(int offerID, int stamina, const Completion& done);
    /// What the quest will pay this player now.
    static List<Ref<Item>> RewardOf(const Quest& q);
    /// Once the server has paid it. The items that it asked for leave the bag.
    void CloseQuest(int id);
    /// Once the skin has been obtained.
    void CloseSkinQuest(int id);

    /// Opens the feature in which a quest is done. `HideUI` runs just before; `Refresh` after the two features that are
    /// dialogs. This is a seam, joined in ui/seams.
    static void gotoGuide(QuestData::Guide type, int guideValue, const Action& HideUI = {}, const Action& Refresh = {});

    Dictionary<int, Ref<Quest>> m_Quest;
    Event<void()> onDailyReset;

private:
    class Collection;

    const Ref<QuestData>& DataOf(int id);
    /// By target, as an entry of a quest list tells it.
    static List<int> ProgressIn(const CJsonValue& entry);
    /// Takes over an entry of a quest list, when the table has the quest.
    void ReadQuest(int id, const CJsonValue& entry);
    /// Sets the progress of every target of the open quests to `change(target, progress)`.
    template<class F> void ChangeOpenTargets(F change);

    Dictionary<int, Ref<QuestData>> m_rows; ///< every refresh looks at all of them
};
