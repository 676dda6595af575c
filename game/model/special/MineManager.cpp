#include "game/model/special/MineManager.h"

#include "game/data/CommonData.h"
#include "game/model/Feedback.h"
#include "game/model/ModelRequest.h"
#include "game/model/heroes/Hero.h"
#include "game/model/items/Item.h"
#include "game/model/items/SentItems.h"
#include "game/session/ServerClock.h"

MineLog::MineLog(const CJsonValue& entry) : Log(entry), Index(entry.Get<int>("Index")) {}

MineManager::WorldMineType MineManager::GetMineType(int id) {
    return static_cast<WorldMineType>(
        TheTables().mMineTypeTable.GetValue(id, "Type", static_cast<int>(WorldMineType::Rune)));
}

int MineManager::GetHeroCD(int heroID) const {
    const DateTime* used = m_HeroCD.find(heroID);
    if (!used) return 0;
    const TimeSpan rest = TimeSpan::fromSeconds(TheTables().GetSettingInt("MineHeroCD"));
    return std::max(0, ServerClock::SecondsUntilUtc(*used + rest));
}

bool MineManager::IsAllWorldMineOwner() const {
    return std::ranges::all_of(m_MineWorld, [](const auto& offered) { return offered.value->IsOwn(); });
}

void MineManager::LoadMinePerson(const Completion& onFinished) {
    ModelRequest::Loader("mine/getmineperson").Send(this, &MineManager::ReadPerson, onFinished);
}

void MineManager::ReadPerson(const CJsonValue& reply) {
    if (reply.Contains("mine") || !m_MinePerson) m_MinePerson = make<MinePerson>(reply.Child("mine"));
    m_HeroCD.clear();
    for (const auto& [heroID, time] : CJsonValue::Numbered(reply["heroRecord"]))
        m_HeroCD[heroID] = ServerClock::ToUtcTime(CJsonValue::Cast<double>(time));
}

void MineManager::RefreshMineWorld(const Completion& onFinished, bool refresh) {
    ModelRequest("mine/mineworlddata", ValueMap{{"refresh", refresh ? "1" : "0"}})
        .Send(this, &MineManager::ReadWorld, onFinished);
}

void MineManager::ReadWorld(const CJsonValue& reply) {
    m_MineWorld.clear();
    for (const auto& [index, record] : CJsonValue::Numbered(reply["mineDict"]))
        m_MineWorld[index] = make<MineWorld>(CJsonValue::CreateFromObject(record));
    ListHeroesInUse();

    m_RobList.clear();
    m_RobCoin.clear();
    m_RobItems.clear();
    for (const auto& [index, text] : CJsonValue::Numbered(reply["rewardDict"]))
        ReadRobbery(index, CJsonValue::Cast<std::string>(text));
}

void MineManager::ReadRobbery(int index, const std::string& text) {
    m_RobList[index] = !text.empty();
    if (text.empty()) return;
    const CJsonValue saved(text);
    m_RobCoin[index - 1] = saved.Get<int>("coin");
    List<Ref<Item>>& items = m_RobItems[index - 1];
    for (const Value& itemID : saved.Get<ValueList>("itemList"))
        items.add(make<Item>(CJsonValue::Cast<std::string>(itemID)));
    Mine::SortByLevel(items);
}

void MineManager::ListHeroesInUse() {
    m_MineWorldHeroUse.clear();
    for (const auto& [index, mine] : m_MineWorld)
        if (mine->IsOwn()) m_MineWorldHeroUse.append(mine->m_Heros);
}

void MineManager::GetRobReward(int index, const Completion& onFinished) {
    const auto read = [this, index](const CJsonValue& reply) {
        m_RobList[index] = false;
        Present::Rewards(SentItems::FromAttachments(reply.Child("reward")), {});
    };
    ModelRequest("mine/getminereward", ValueMap{{"index", concat(index)}}).Send(read, onFinished);
}

void MineManager::GetMineLog(const Completion& onFinished) {
    const auto read = [this](const CJsonValue& reply) {
        m_MineLogList.clear();
        for (const CJsonValue& entry : reply.Entries()) m_MineLogList.add(make<MineLog>(entry));
    };
    ModelRequest("mine/getminelog").Send(read, onFinished);
}

void MineManager::ChallengeMine(int index, const Completion& onFinished) {
    const Ref<MineWorld> mine = m_MineWorld.valueOr(index);
    if (!mine) return;
    m_iChallengeIndex = index;
    mine->ChallengeMine(onFinished);
}

void MineManager::ChallengeMineResult(bool win, const Completion& onFinished) {
    if (const Ref<MineWorld> mine = m_MineWorld.valueOr(m_iChallengeIndex)) mine->ChallengeMineResult(win, onFinished);
    else onFinished.Fail("no mine is challenged");
}
