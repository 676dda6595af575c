#include "game/model/pvp/AramManger.h"

#include "game/data/CommonData.h"
#include "game/model/ModelRequest.h"
#include "game/model/player/Player.h"
#include "game/session/ServerClock.h"

AramHero::AramHero(int heroID, int uses, double secondsLeft)
    : HeroID(heroID), count(uses), UnLockTime(ServerClock::UtcTimeIn(secondsLeft)) {}

std::int64_t AramHero::getSeconds() const { return ServerClock::SecondsUntilUtc(UnLockTime); }

std::int64_t AramHero::getTotalSeconds() const { return std::int64_t{count} * TheTables().GetSettingInt("ARAMHeroCD"); }

void AramManger::LoginAramInfo(const Completion& onLoaded) {
    ModelRequest::Loader("arena/getAram").Send(this, &AramManger::Read, onLoaded);
}

void AramManger::DateReset() {
    aramRankHeroDict.clear();
    aramGuildHeroDict.clear();
}

void AramManger::SetPodium(ValueList ranking, bool ofGuild) {
    constexpr int podiumSize = 3;
    while (ranking.size() < podiumSize) ranking.add(ValueMap());
    ranking.resize(podiumSize);
    (ofGuild ? aramGuildRanking : aramNormalRanking) = std::move(ranking);
}

void AramManger::CountLeague(const CJsonValue& rankedStatus) {
    if (rankedStatus.Contains("Group"))
        ThePlayer().QuestAddRecord(QuestType::AramBestRank, 0, rankedStatus.Get<int>("Group") + 1);
}

void AramManger::StartRest(int heroID, bool ofGuild) {
    Ref<AramHero>& rest = (ofGuild ? aramGuildHeroDict : aramRankHeroDict)[heroID];
    if (!rest) rest = make<AramHero>(heroID, 0, 0);
    ++rest->count;
    rest->UnLockTime = ServerClock::UtcTimeIn(static_cast<double>(rest->getTotalSeconds()));
}

List<int> AramManger::GetLevelList() {
    List<int> levels = TheTables().mLevelTable.GetIDList();
    levels.removeIf([](int id) { return !concat(id).starts_with('6'); });
    return levels;
}

List<int> AramManger::GetOpenList() {
    List<int> levels = GetLevelList();
    levels.removeIf([](int id) { return !ThePlayer().IsLevelOpen(id); });
    return levels;
}

void AramManger::Read(const CJsonValue& reply) {
    DateReset();
    for (const CJsonValue& entry : reply.Entries("Hero")) {
        const int heroID = entry.Get<int>("HeroID");
        auto& resting = entry.Get<int>("State") == 0 ? aramRankHeroDict : aramGuildHeroDict;
        resting[heroID] = make<AramHero>(heroID, entry.Get<int>("Count"), entry.Get<double>("UnLockTime"));
    }
    if (reply.Contains("Log")) aramNormalLog = CJsonValue::GetList(reply["Log"]);
    if (reply.Contains("AramRanking")) SetPodium(CJsonValue::GetList(reply["AramRanking"]), false);
    if (reply.Contains("GuildRanking")) SetPodium(CJsonValue::GetList(reply["GuildRanking"]), true);
}
