#include "game/model/special/Mine.h"

#include "engine/core/Sorting.h"
#include "game/data/CommonData.h"
#include "game/model/Feedback.h"
#include "game/model/ModelRequest.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/heroes/Hero.h"
#include "game/model/items/Item.h"
#include "game/model/items/SentItems.h"
#include "game/model/player/Player.h"
#include "game/model/special/MineManager.h"
#include "game/session/ServerClock.h"

MineTerms Mine::Terms() {
    const CommonData& data = TheTables();
    return {.maxTime = data.GetSettingInt("MineMaxTime"),
            .maxReduce = data.GetSettingInt("MineMaxReduce"),
            .reduceRate = data.GetSettingFloat("MineReduceRate"),
            .moneyRate = data.GetSettingFloat("MineMoneyRate")};
}

int Mine::MineTimeCountDown() const {
    return std::max(0, ServerClock::SecondsUntilUtc(m_UseTime + TimeSpan::fromSeconds(m_iMineTime)));
}

int Mine::MinedOf(int whole) const { return m_bUsing ? Terms().MinedOf(whole, m_iTeamPower, MineTimeCountDown()) : 0; }

int Mine::MinedCoins() const { return MinedOf(Terms().Coins(m_iTeamPower)); }

List<Ref<Item>> Mine::MinedItems() const {
    List<Ref<Item>> finds;
    for (int i = 0, count = MinedOf(m_ItemList.size()); i < count; ++i)
        finds.add(make<Item>(m_ItemList[i], GetItemAmount(i)));
    return finds;
}

void Mine::SortByLevel(List<Ref<Item>>& items) {
    sortStably(items, [](const Ref<Item>& a, const Ref<Item>& b) { return a->UseLevel > b->UseLevel; });
}

void Mine::SetRun(const Value& useTime, const Value& teamPower, const ValueList& itemIDs, const ValueList& amounts) {
    if (!useTime.isNone()) m_UseTime = ServerClock::ToUtcTime(CJsonValue::Cast<double>(useTime));
    if (!teamPower.isNone()) m_iTeamPower = CJsonValue::Cast<int>(teamPower);
    m_iMineTime = Terms().MiningSeconds(m_iTeamPower);
    m_ItemList.clear();
    for (const Value& itemID : itemIDs) m_ItemList.add(CJsonValue::Cast<std::string>(itemID));
    m_ItemAmountList = CJsonValue::Integers(amounts);
}

void Mine::ReadRun(const CJsonValue& reply) {
    SetRun(reply["UseTime"], reply["TeamPower"], reply.Get<ValueList>("ItemList"), reply.Get<ValueList>("AmountList"));
}

MinePerson::MinePerson(const CJsonValue& entry) {
    m_bUsing = entry.Get<bool>("Using");
    ReadRun(entry);
    for (const char* key : {"Hero1", "Hero2", "Hero3"})
        if (entry.Contains(key)) m_HeroIDList.add(entry.Get<int>(key));
}

void MinePerson::UseMine(const Completion& onFinished) {
    const List<int> team = Holding::TeamList(Game::UseTeamIndex::SingleRunes);
    ValueMap body;
    for (int slot = 0; slot < team.size(); ++slot) body[concat("heroID", slot + 1)] = concat(team[slot]);

    const auto read = [mine = Ref(this), team](const CJsonValue& reply) {
        mine->m_bUsing = true;
        mine->ReadRun(reply);
        mine->m_HeroIDList = team;
        for (const int heroID : team)
            if (heroID != 0) ThePlayer().mineManager->m_HeroCD[heroID] = mine->m_UseTime;
        Holding::CountForQuests(QuestType::mineWar, {HoldingDeed::MinedAlone, HoldingDeed::Any});
    };
    ModelRequest("mine/usemineperson", body).Send(read, onFinished);
}

void MinePerson::EndMine(const Completion& onFinished) {
    const auto read = [mine = Ref(this)](const CJsonValue& reply) {
        mine->m_bUsing = false;
        Present::Rewards(SentItems::FromAttachments(reply), {});
        for (const HintType badge : {HintType::eMinePerson, HintType::eExplore}) Badges::Refresh(badge);
    };
    ModelRequest("mine/endmineperson").Send(read, onFinished);
}

bool MineWorld::IsOwn() const { return m_iOwnerID == ThePlayer().AccountID(); }

void MineWorld::Read(const CJsonValue& record) {
    if (!record.Root().isMap()) return;
    m_iID = record.Get("id", m_iID);
    m_iOwnerID = record.Get("owner", m_iOwnerID);
    m_sGuildName = Holding::ReadGuildName(record, m_iOwnerID);
    m_sOwnerName = record.Get("ownerName", m_sOwnerName);
    m_iOwnerLevel = record.Get("ownerLevel", m_iOwnerLevel);
    m_iOwnerIconHero = record.Get("ownerIconHero", m_iOwnerIconHero);
    if (record.Contains("using")) m_bUsing = record.Get<int>("using") == 1;
    SetRun(record["useTime"], record["teamPower"], Holding::ListInText(record, "itemList"),
           Holding::ListInText(record, "AmountList"));
    m_Heros = Holding::ReadDefenders(record, m_iOwnerID, m_HeroDataDict);
}

void MineWorld::GetEmptyMine(const Completion& onFinished) {
    const List<int> team = Holding::TeamList(Game::UseTeamIndex::WorldMine);
    const auto read = [mine = Ref(this), team](const CJsonValue& reply) {
        const Player& player = ThePlayer();
        mine->m_iOwnerID = player.AccountID();
        mine->m_sOwnerName = player.Username();
        mine->m_iOwnerLevel = player.Level();
        mine->m_bUsing = true;
        mine->m_Heros = Holding::OwnHeroes(team);
        mine->ReadRun(reply);
        player.mineManager->ListHeroesInUse();
        Holding::CountForQuests(QuestType::mineWar, {HoldingDeed::Tried, HoldingDeed::Took, HoldingDeed::Any});
    };
    ModelRequest("mine/getemptymineworld", ValueMap{{"ID", concat(m_iID)}, {"heroID", toJson(Value::listOf(team))}})
        .Send(read, onFinished);
}

void MineWorld::EndMine(const Completion& onFinished) {
    ModelRequest("mine/endmineworld", ValueMap{{"ID", concat(m_iID)}}).Send(this, &MineWorld::ReadEnd, onFinished);
}

void MineWorld::ReadEnd(const CJsonValue& reply) {
    m_Heros.clear();
    Read(reply.Child("mine"));
    ThePlayer().mineManager->ListHeroesInUse();
    Present::Rewards(SentItems::FromAttachments(reply.Child("reward")), {});
}

void MineWorld::ChallengeMine(const Completion& onFinished) {
    ModelRequest("mine/challengemineworld", ValueMap{{"ID", concat(m_iID)}})
        .Send(this, &MineWorld::ReadChallenge, onFinished);
}

Result<> MineWorld::ReadChallenge(const CJsonValue& reply) {
    if (Result<> read = Holding::ReadOpponents(reply, m_sOwnerName, m_iOwnerLevel, m_iOwnerIconHero); !read)
        return read;
    Holding::CountForQuests(QuestType::mineWar, {HoldingDeed::Tried, HoldingDeed::Any});
    BattleInfo::Instance()->EnterMineBattle();
    return {};
}

void MineWorld::ChallengeMineResult(bool win, const Completion& onFinished) {
    const List<int> team = Holding::TeamList(Game::UseTeamIndex::WorldMine);
    const auto read = [mine = Ref(this), team, win](const CJsonValue& reply) {
        mine->Read(reply.Child("mine"));
        if (win) {
            mine->m_Heros = Holding::OwnHeroes(team);
            Holding::CountForQuests(QuestType::mineWar, {HoldingDeed::Took});
        }
        ThePlayer().mineManager->ListHeroesInUse();
    };
    const ValueMap body{{"ID", concat(m_iID)}, {"Win", win ? "1" : "0"}, {"heroID", toJson(Value::listOf(team))}};
    ModelRequest("mine/setchallengeresult", body).Send(read, onFinished);
}
