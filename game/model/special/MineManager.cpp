#include "game/model/special/MineManager.h"

#include "game/data/CommonData.h"
#include "game/model/ModelRequest.h"
#include "game/session/ServerClock.h"

int Mine::MineTimeCountDown() const {
    return std::max(0, truncateToInt(m_iMineTime - (ServerClock::ServerUtcTime() - m_UseTime).totalSeconds()));
}

MinePerson::MinePerson(const CJsonValue& entry) {
    m_bUsing = entry.Get<bool>("Using");
    m_UseTime = ServerClock::ToUtcTime(entry.Get<double>("UseTime"));
    m_iTeamPower = entry.Get<int>("TeamPower");
    m_iMineTime = MineManager::MineTime(m_iTeamPower);
}

void MineManager::LoadMinePerson(const Completion& onFinished) {
    ModelRequest::Loader("mine/getmineperson").Send(this, &MineManager::Read, onFinished);
}

int MineManager::MineTime(int teamPower) {
    const CommonData& data = TheTables();
    const int reduction = truncateToInt(teamPower * data.GetSettingFloat("MineReduceRate"));
    return data.GetSettingInt("MineMaxTime") - std::min(data.GetSettingInt("MineMaxReduce"), reduction);
}

int MineManager::GetHeroCD(int heroID) const {
    const DateTime* used = m_HeroCD.find(heroID);
    if (!used) return 0;
    const double restedSeconds = (ServerClock::ServerUtcTime() - *used).totalSeconds();
    return std::max(0, truncateToInt(TheTables().GetSettingInt("MineHeroCD") - restedSeconds));
}

void MineManager::Read(const CJsonValue& reply) {
    if (reply.Contains("mine")) m_MinePerson = make<MinePerson>(reply.Child("mine"));
    m_HeroCD.clear();
    for (const auto& [heroID, time] : CJsonValue::Numbered(reply["heroRecord"]))
        m_HeroCD[heroID] = ServerClock::ToUtcTime(CJsonValue::Cast<double>(time));
}
