#include "game/model/guild/PeakManager.h"

#include "game/model/ModelRequest.h"

namespace {

Dictionary<int, int> PeakScoresOf(const CJsonValue& contest, std::string_view side) {
    const auto score = [&](std::string_view position) { return contest.Get<int>(concat(side, position, "Score")); };
    return {{0, score("Up")}, {1, score("Middle")}, {2, score("Down")}};
}

} // namespace

void PeakManager::LoadMain(const Completion& onFinished) {
    ModelRequest("guild/peakmain").Send(this, &PeakManager::ReadMain, onFinished);
}

void PeakManager::ReadMain(const CJsonValue& reply) {
    if (reply.Contains("main")) ReadContest(reply.Child("main"));
    if (reply.Contains("position")) m_HeroPosition.clear();
    for (const auto& [position, heroes] : CJsonValue::Numbered(reply["position"]))
        m_HeroPosition[position] = CJsonValue::Integers(heroes);
    if (reply.Contains("record")) m_HeroRecord = CJsonValue::Integers(reply["record"]);
}

void PeakManager::ReadContest(const CJsonValue& contest) {
    constexpr int running = 1, notSignedUp = 2;
    const int state = contest.Get<int>("State");
    const bool hasServer = contest.Get<int>("EnemyServerID") != 0, hasGuild = contest.Get<int>("EnemyGuildID") != 0;
    EnemyInfo& enemy = m_EnemyInfo;
    m_bSignUp = state != notSignedUp;
    enemy.m_bExit = state == running && !hasServer && !hasGuild;
    if (!hasServer || !hasGuild) return;

    m_PositionScore = PeakScoresOf(contest, "");
    enemy.m_sServerName = contest.Get("ServerName", "");
    if (enemy.m_sServerName.empty()) return;
    enemy.m_sGuildName = contest.Get("EnemyName", enemy.m_sGuildName);
    enemy.m_sGuildIcon = contest.Get("EnemyIcon", enemy.m_sGuildIcon);
    enemy.m_sGuildRank = contest.Get("EnemyRank", enemy.m_sGuildRank);
    enemy.m_iGuildMemberCount = contest.Get("EnemyCount", enemy.m_iGuildMemberCount);
    enemy.m_PositionScore = PeakScoresOf(contest, "Enemy");
}

void PeakManager::SignUp(const Completion& onFinished) { ModelRequest("guild/peaksignup").Send(onFinished); }

void PeakManager::SetHero(const List<int>& upHeroList, const List<int>& middleHeroList, const List<int>& downHeroList,
                          const Completion& onFinished) {
    const auto asText = [](const List<int>& heroes) { return toJson(Value::listOf(heroes)); };
    const ValueMap positions{
        {"upList", asText(upHeroList)}, {"middleList", asText(middleHeroList)}, {"downList", asText(downHeroList)}};
    ModelRequest("guild/peakposition", positions).Send(onFinished);
}

void PeakManager::Fight(int heroID, const Completion& onFinished) {
    ModelRequest("guild/peakfighting", ValueMap{{"heroID", concat(heroID)}}).Send(onFinished);
}

void PeakManager::FightResult(int heroID, int score, const Completion& onFinished) {
    ModelRequest("guild/peakresult", ValueMap{{"heroID", concat(heroID)}, {"score", concat(score)}}).Send(onFinished);
}
