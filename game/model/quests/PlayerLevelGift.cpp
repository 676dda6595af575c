#include "game/model/quests/PlayerLevelGift.h"

#include "game/data/CommonData.h"
#include "game/model/ModelRequest.h"
#include "game/model/quests/LevelGiftData.h"
#include "game/model/quests/QuestProgress.h"

void PlayerLevelGift::GetGiftQuest(const Completion& onLoaded) {
    ModelRequest::Loader("quest/getgiftquestlist").Send(this, &PlayerLevelGift::Read, onLoaded);
}

void PlayerLevelGift::AddRecord(QuestType type, int param, int value) {
    for (const auto& [id, gift] : LevelGiftRecord)
        if (gift->Value != QuestProgress::closed && gift->Value < gift->AppearValue)
            gift->Value = QuestProgress::AfterReport(gift->Condition(), gift->Value, type, param, value);
}

void PlayerLevelGift::RefreshValue() {
    QuestProgress::PresentValues present;
    for (const auto& [id, gift] : LevelGiftRecord)
        if (gift->Value != QuestProgress::closed) gift->Value = std::max(gift->Value, present.Of(gift->Condition()));
}

void PlayerLevelGift::Read(const CJsonValue& reply) {
    LevelGiftRecord.clear();
    for (const CJsonValue& entry : reply.Child("GiftQuest").Entries("record")) {
        const Ref<LevelGiftData> pack = TheTables().mLevelGiftTable.valueOr(entry.Get<int>("_questID"));
        if (!pack || pack->GoogleID == "0") continue;
        LevelGift& gift = *(LevelGiftRecord[pack->ID] = make<LevelGift>());
        gift.ID = pack->ID;
        gift.AppearType = pack->AppearType;
        gift.AppearParam = pack->AppearParam;
        gift.AppearValue = pack->AppearValue;
        gift.Value = entry.Get<int>("_value");
    }
}
