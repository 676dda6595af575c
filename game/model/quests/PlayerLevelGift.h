#pragma once
#include "game/foundation/Completion.h"
#include "game/model/quests/QuestTypes.h"

class CJsonValue;

/// A gift pack that is meant for the player, with the progress towards its appearing.
class LevelGift : public Record {
public:
    QuestCondition Condition() const { return {AppearType, AppearParam, AppearValue}; }

    int ID = 0;
    int AppearType = 0, AppearParam = 0, AppearValue = 0;
    int Value = 0;
};

/// The player's level gifts.
class PlayerLevelGift : public Record {
public:
    /// The catalogue must have been loaded.
    void GetGiftQuest(const Completion& onLoaded);

    void AddRecord(QuestType type, int param, int value);
    /// Raises progress to the player's present state.
    void RefreshValue();
    /// Some pack is still on offer, whether or not it has appeared.
    bool IsShowSpecialGiftBtn() const { return !LevelGiftRecord.empty(); }

    Dictionary<int, Ref<LevelGift>> LevelGiftRecord;
    bool isShowHint = false; ///< lights the badges of the store and the special gift

private:
    void Read(const CJsonValue& reply);
};
