#include "game/battle/characters/actors/IController.h"
#include "game/battle/characters/actors/ICtrlManager.h"
#include "game/battle/contents/drops/DropManager.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/battle/session/checkpoint/PlayerPrefController.h"
#include "game/battle/session/rules/Manager.h"
#include "game/model/battle/BattleInfo.h"

void DropManager::AddItemToCurrentCollection(std::string_view itemID, int goldAmount) {
    const int kind = GetHealBallTypeByItemID(itemID);
    if (kind == -1) return AddToFinData(itemID, std::max(goldAmount, 1));
    if (kind == skillHealBallType) return;
    int& left = rooms[roomCount].healBalls[kind][GetHealBallSizeByItemID(itemID)];
    left = std::max(left - 1, 0);
}

void DropManager::AddToFinData(std::string_view itemID, int amount) {
    finData[std::string(itemID)] += amount;
    (itemID == MoneyItemID ? moneyCount : itemCount) += amount;
}

void DropManager::LoadCollectionData(const Dictionary<std::string, int>& collection) {
    for (const auto& [itemID, amount] : collection) AddToFinData(itemID, amount);
}

void DropManager::GivenClearRanks() {
    constexpr int mostStars = 3;
    const ZephMainController& battle = *ZephMainController::Instance();
    const auto fallen = std::ranges::count_if(battle.iCtrlManager->PlayerTeam(), &IController::IsDead);
    if (battle.RankEqualZero) LevelRank = 0;
    else LevelRank = battle.RankEqualOne ? 1 : std::max(mostStars - static_cast<int>(fallen), 0);
}

void DropManager::SaveFinishedData() {
    ZephMainController& battle = *ZephMainController::Instance();
    BattleInfo& session = *BattleInfo::Instance();
    GivenClearRanks();
    if (battle.GameMode(Game::BattleType::Expedition)) session.KeepExpeditionMercenary();

    ValueMap collection;
    for (const auto& [itemID, amount] : finData) collection[itemID] = amount;
    ValueMap record{{"getDrop", collection},
                    {"getRank", LevelRank},
                    {"MercenaryAccountID", session.MercenaryAccountID},
                    {"MercenaryCount", session.MercenaryUseCount},
                    {"MercenaryHeroID", session.MercenaryHeroID},
                    {"Duration", session.SaveController()->GetDurationTime()}};
    battle.manager->OnSaveFinishedData(record);
    session.ClearInfo = std::move(record);
}
