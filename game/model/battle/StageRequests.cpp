#include "game/model/battle/StageRequests.h"

#include "game/data/CommonData.h"
#include "game/model/ModelRequest.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/items/Item.h"
#include "game/model/items/SentItems.h"
#include "game/model/player/MainPlayer.h"

void StageRequests::BuyElitePlays(int levelID, const Completion& done) {
    const int purchase = ThePlayer().GetStageRecordData(levelID, "DailyReset") + 1;
    const auto read = [levelID](const CJsonValue& reply) {
        MainPlayer& player = ThePlayer();
        player.ReadGems(reply);
        player.ResetDailyStageRecord(levelID);
        player.fnUpdateUI();
    };
    ModelRequest("fighting/buydailytimes", ValueMap{{"levelID", concat(levelID)}, {"count", concat(purchase)}})
        .Send(read, done);
}

void StageRequests::BuyCavePlays(int stageID, const Completion& done) {
    const auto read = [stageID](const CJsonValue& reply) {
        MainPlayer& player = ThePlayer();
        player.ReadGems(reply);
        CommonData::resetCaveUseCount(stageID);
        player.fnUpdateUI();
        if (BattleInfo::getLevelBattleType(stageID) != Game::BattleType::Cave) return;
        for (const int cave : {0, stageID}) player.QuestAddRecord(QuestType::ResetCaveTimes, cave, 1);
    };
    ModelRequest("fighting/buycavetimes", ValueMap{{"stageID", stageID}}).Send(read, done);
}

void StageRequests::ClaimStarBox(int stageID, int box, const Dictionary<int, int>& starsByLevel,
                                 const List<Ref<Item>>& promised, const Callback<void(const List<Ref<Item>>&)>& credit,
                                 const Completion& done) {
    ValueMap stars;
    for (const auto& [levelID, count] : starsByLevel) stars[concat(levelID)] = count;
    const auto read = [stageID, box, promised, credit](const CJsonValue& reply) {
        ThePlayer().stagestarrecord[stageID][box] = true;
        credit(reply.Contains("rewardList") ? SentItems::FromAttachments(reply.Child("rewardList")) : promised);
    };
    ModelRequest("player/stagestarreward",
                 ValueMap{{"stageID", concat(stageID)}, {"star", concat(box)}, {"levelDict", toJson(stars)}})
        .Send(read, done);
}
