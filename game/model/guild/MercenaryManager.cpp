#include "game/model/guild/MercenaryManager.h"

#include "game/model/Feedback.h"
#include "game/model/ModelRequest.h"
#include "game/model/player/MainPlayer.h"
#include "game/session/ServerClock.h"

Mercenary::Mercenary(const CJsonValue& entry)
    : m_iHeroID(entry.Get<int>("HeroID")), m_iMoney(entry.Get<int>("Money")), m_slot(entry.Get<int>("Slot")),
      m_DispatchUTCTime(ServerClock::UtcTimeIn(entry.Get<double>("DispatchTime"))) {}

void MercenaryManager::LoadMercenary(const Completion& done) { LoadMercenary(ModelRequest::LoadingText(), done); }

void MercenaryManager::LoadMercenary(const std::string& connectText, const Completion& done) {
    ModelRequest("guild/mercenarylist").WithText(connectText).Send(this, &MercenaryManager::Read, done);
}

void MercenaryManager::RefreshBadges() {
    Badges::Refresh(HintType::eGuild);
    Badges::Refresh(HintType::eGuildMercenary);
    Badges::RefreshFoldedMenu();
}

void MercenaryManager::Read(const CJsonValue& reply) {
    if (reply.Contains("self")) MercenaryList.clear();
    for (const Ref<Mercenary>& lent : reply.Records<Mercenary>("self")) MercenaryList[lent->m_slot] = lent;
    // Ahead of the profile, the whole balance would be reported to the quests as a gain.
    if (ThePlayer().Initialized()) ThePlayer().ReadGems(reply);
    hasDownload = true;
    RefreshBadges();
}

int MercenaryManager::SwitchBattleTypetoMer(Game::BattleType type) {
    using enum Game::BattleType;
    return List{ARAM, ARAMStory, Guild, Cave, Expedition}.indexOf(type) + 1;
}

void MercenaryManager::MarkUsed(Game::BattleType type, std::int64_t account) {
    UseMercenaryList[SwitchBattleTypetoMer(type)].add(account);
}

void MercenaryManager::RestUntil(std::int64_t account, int heroID, DateTime end) {
    for (GuildMercenary& lent : GuildMercenaryList)
        if (lent.account == account && lent.heroID == heroID) lent.m_EndTime = end;
}
