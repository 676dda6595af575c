#include "game/model/Feedback.h"
#include "game/model/ModelRequest.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/player/bag/PlayerBag.h"
#include "game/model/player/growth/FetterManager.h"
#include "game/model/player/money/PlayerWallet.h"

namespace {

int PowerOfOwnHero(int heroID) {
    const Ref<Hero> hero = ThePlayer().GetHeroByID(heroID);
    return hero ? hero->Power() : 0;
}

} // namespace

void FetterManager::Load(const Completion& onFinish) { Load(ModelRequest::LoadingText(), onFinish); }

void FetterManager::Load(const std::string& connectText, const Completion& onFinish) {
    const auto read = [this](const CJsonValue& reply) { FetterRecord = ParseRecord(reply.Root()); };
    ModelRequest("player/getfetterdata").WithText(connectText).Send(read, onFinish);
}

void FetterManager::RankUP(int mainID, int fetterID, const List<Ref<Item>>& il, const Completion& onFnish) {
    const auto read = [=, this](const CJsonValue& reply) -> Result<> {
        if (!reply.Contains("State")) return ModelRequest::Lacks("its outcome");
        if (const std::string state = reply.Get("State", ""); state != "OK") {
            Tell(state);
            return ModelRequest::Refused();
        }
        const int oldPower = PowerOfOwnHero(mainID);
        GainRank(mainID, fetterID);
        The<PlayerBag>().DeleteItems(il);
        ThePlayer().fnUpdateUI();
        Present::PowerChange(oldPower, PowerOfOwnHero(mainID));
        return {};
    };
    const Ref<Fetter> bond = FindBond(mainID, fetterID);
    const ValueMap body{{"HeroID", mainID}, {"FHeroID", fetterID}, {"Rank", (bond ? bond->Rank : 0) + 1}};
    ModelRequest("hero/fetterherorankup", body).Send(read, onFnish);
}

void FetterManager::GainRank(int mainHeroID, int fetterHeroID) {
    if (const Ref<Fetter> bond = FindBond(mainHeroID, fetterHeroID)) ++bond->Rank;
    else FetterRecord[mainHeroID].add(make<Fetter>(fetterHeroID, 1));
}

void FetterManager::LevelUP(int mainID, int fetterID, int cost, const Action& onFnish) {
    const Ref<Fetter> bond = FindBond(mainID, fetterID);
    if (!bond) return logError("The hero ", mainID, " has no bond with ", fetterID, " to level up.");
    const int oldPower = PowerOfOwnHero(mainID);
    ++bond->Level;
    The<PlayerWallet>().fetterCoin += cost;
    Present::PowerChange(oldPower, PowerOfOwnHero(mainID));
    onFnish.callIfSet();
}

void FetterManager::RecordLevelUp(int mainID, int fetterID) {
    isNeedSend = true;
    for (int i = 0; i < heroIDList.size(); ++i) {
        if (heroIDList[i] != mainID || FetterIDList[i] != fetterID) continue;
        ++LevelsList[i];
        return;
    }
    heroIDList.add(mainID);
    FetterIDList.add(fetterID);
    LevelsList.add(1);
}

void FetterManager::SendLevelUp(const Completion& done) {
    if (!isNeedSend) return done.callIfSet();
    ValueMap body;
    List<std::pair<Ref<Fetter>, int>> gains;
    for (int i = 0; i < heroIDList.size(); ++i) {
        const Ref<Fetter> bond = FindBond(heroIDList[i], FetterIDList[i]);
        body[concat("HeroID", i)] = heroIDList[i];
        body[concat("FHeroID", i)] = FetterIDList[i];
        body[concat("Level", i)] = bond ? bond->Level : 0;
        body[concat("LevelCount", i)] = LevelsList[i];
        if (bond) gains.add({bond, LevelsList[i]});
    }
    body["All"] = heroIDList.size();
    ClearRecord();

    PlayerWallet& wallet = The<PlayerWallet>();
    const int coins = wallet.fetterCoin;
    const auto stopWaiting = [&wallet, coins] {
        wallet.fetterCoin = std::max(0, wallet.fetterCoin - coins);
        ThePlayer().fnUpdateUI();
    };
    const auto pay = [&wallet, coins, stopWaiting] {
        wallet.SpendMoney(EMoney::eCoin, coins);
        stopWaiting();
    };
    const auto takeBack = [gains, stopWaiting] {
        for (const auto& [bond, levels] : gains) bond->Level -= levels;
        stopWaiting();
    };
    ModelRequest("hero/fetterherolevelup", body).UndoOnFailure({this, takeBack}).Send(pay, done);
}

void FetterManager::ClearRecord() {
    heroIDList = FetterIDList = LevelsList = {};
    isNeedSend = false;
}

void FetterManager::SendEquip(int mainID, int Oldfetter1, int Oldfetter2, const Completion& done) {
    const std::array<int, 2> old{Oldfetter1, Oldfetter2}, equipped = EquippedPair(mainID);
    if (std::ranges::is_permutation(old, equipped)) return done.callIfSet();

    const auto takeBack = [=, this] {
        for (const int fetterID : equipped) SetEquipped(mainID, fetterID, false);
        for (const int fetterID : old) SetEquipped(mainID, fetterID, true);
        ThePlayer().fnUpdateUI();
    };
    const ValueMap body{{"HeroID", mainID}, {"FHeroID1", equipped[0]}, {"FHeroID2", equipped[1]}};
    ModelRequest("hero/fetterheroequip", body).UndoOnFailure({this, takeBack}).Send(done);
}
