#include "game/model/guild/MercenaryManager.h"

#include "game/lobby/screen/UILobby.h"
#include "game/model/player/MainPlayer.h"
#include "game/model/player/ModelRequest.h"
#include "game/startup/ServerClock.h"
#include "game/ui/framework/CUIManager.h"

Mercenary::Mercenary(const CJsonValue& entry)
    : m_iHeroID(entry.Get<int>("HeroID")), m_iMoney(entry.Get<int>("Money")), m_slot(entry.Get<int>("Slot")),
      m_DispatchUTCTime(ServerClock::UtcTimeIn(entry.Get<double>("DispatchTime"))) {}

void MercenaryManager::LoadMercenary(const Completion& done) { LoadMercenary(ModelRequest::LoadingText(), done); }

void MercenaryManager::LoadMercenary(const std::string& connectText, const Completion& done) {
    ModelRequest("guild/mercenarylist").WithText(connectText).Send(this, &MercenaryManager::Read, done);
}

void MercenaryManager::RefreshBadges() {
    CUIManager& windows = *CUIManager::Instance();
    windows.UpdateHintUI(HintType::eGuild);
    windows.UpdateHintUI(HintType::eGuildMercenary);
    if (const Ref<UILobby> lobby = UILobby::Instance(); lobby && !lobby->ShowMenu2)
        windows.UpdateHintUI(HintType::eSubBotContronl);
}

void MercenaryManager::Read(const CJsonValue& reply) {
    if (reply.Contains("self")) MercenaryList.clear();
    for (const Ref<Mercenary>& lent : reply.Records<Mercenary>("self")) MercenaryList[lent->m_slot] = lent;
    // Ahead of the profile, the whole balance would be reported to the quests as a gain.
    if (MainPlayer::Instance()->Initialized()) MainPlayer::Instance()->ReadGems(reply);
    hasDownload = true;
    RefreshBadges();
}
