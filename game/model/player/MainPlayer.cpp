#include "game/model/player/MainPlayer.h"

#include "engine/scene/World.h"
#include "game/data/CommonData.h"
#include "game/model/Feedback.h"
#include "game/model/activities/StaticActivityQuest.h"
#include "game/model/activities/TraceBackRecord.h"
#include "game/model/guild/GuildManager.h"
#include "game/model/guild/MercenaryManager.h"
#include "game/model/player/money/UntoldStamina.h"
#include "game/model/pvp/AramManger.h"
#include "game/model/quests/QuestRecord.h"
#include "game/session/ServerClock.h"

namespace {

/// A topic is no object of its own, so its members are described as the player's.
template<class T, class Topic> constexpr auto Own(T Topic::* member) { return static_cast<T MainPlayer::*>(member); }

Ref<HeroAlbum> OwnHeroes() { return ThePlayer().Heros; }
Dictionary<std::string, Ref<Item>> OwnItems() { return The<PlayerBag>().itembag; }

void RefreshGuildInstanceBadges() {
    GuildManager::RefreshBadges();
    Badges::AnnounceToListeners(UpdateHintType::eGuildInstance);
}

} // namespace

// These are for the developer tools, which change nothing on the server. The topics' fields aren't listed:
// `whenDestroyed` lets go of them all.
DESCRIBE(MainPlayer, ("AccountID", Own(&Player::AccountID)), ("Username", Own(&Player::Username)),
         ("Level", Own(&Player::Level), Own(&PlayerLevel::SetLevel)),
         ("VIPExp", Own(&PlayerVip::VIPExp), Own(&PlayerVip::SetVIPExp)),
         ("Coin", Own(&Player::Coin), Own(&Player::SetCoin)),
         ("GemRecharge", Own(&Player::GemRecharge), Own(&Player::SetGemRecharge)),
         ("GemFree", Own(&Player::GemFree), Own(&Player::SetGemFree)), ("Stamina", Own(&Player::Stamina)),
         ("SetStamina", Own(&Player::SetStamina)), ("Heros", &OwnHeroes), ("ItemBag", &OwnItems), ("private"),
         m_session)

MainPlayer::MainPlayer() {
    CreateManagers();
    oldStamina = untoldStamina;
}

void MainPlayer::ResetAccount() {
    ++m_session;
    static_cast<PlayerAccount&>(*this) = PlayerAccount();
    CreateManagers();
    oldStamina = untoldStamina;
}

void MainPlayer::DateReset() {
    static_cast<DailyCounters&>(*this) = DailyCounters();
    static_cast<DailyGuildCounters&>(*this) = DailyGuildCounters();
    SetBlackshipCountDown(0); // the day's first free draw needs no wait
    activiteValue = PVPValue = 0;
    guidegiftstate = 0;
    HintColor.erase(HintType::eGuideTalmoGift); // what has been seen was yesterday's
    _newLobbyPvpclick = false;
    FreeStaminaRecord.clear();
    questrecord->DailyReset();
    // This makes the badges look again, and they bring the daily quests back with whatever the player has by then.
    ResetStagesForNewDay();
    staticactivituquest->Reset();
    aramManger->DateReset();
    if (traceBackOpen) {
        const int resetHour = TheTables().GetSettingInt("DailyResetHour");
        traceBackDay = TraceBackRecord::EventDay(traceBackStartTime, ServerClock::ServerTime(), resetHour);
        // The event's last hours fall on the day after that of its last reward.
        if (TheTables().mTraceBackLogin.HasKey(traceBackDay))
            traceBackRecord->SetCanReceive(TraceBackRecord::loginReward, traceBackDay);
    }

    Mercenarys->LoadMercenary("", {});
    GuildInformation->GetGuildInstanceList(RefreshGuildInstanceBadges);
    CheckDailyGiftRefresh();
    CheckGachaRefresh();
    for (const HintType freeDraws : {HintType::eGacha, HintType::eBlackshop}) Badges::Refresh(freeDraws);
    CheckGamePostRefresh();
}

void MainPlayer::getOnlineTime() { keeponlinetime = staticactivituquest->CountOnlineTime(); }

void MainPlayer::setOnlineTime(bool paused) {
    if (!staticactivituquest->loadend) return;
    if (paused) staticactivituquest->SaveOnlineTime();
    else staticactivituquest->GetOnlineTime();
}

void MainPlayer::update() {
    if (!Initialized()) return;
    AnnounceRecovery();
    AnnounceHints();
    AnnounceHeroHints();
    getOnlineTime();
}

void MainPlayer::whenDestroyed() {
    static_cast<PlayerAccount&>(*this) = PlayerAccount();
    Singleton::whenDestroyed();
}

Player& ThePlayer() { return *MainPlayer::Instance(); }

bool IsPlayerGone() { return !World::first<MainPlayer>(); }

template<class Topic> Topic& The() { return *MainPlayer::Instance(); }

template PlayerProfile& The();
template PlayerAvatar& The();
template PlayerVisit& The();
template PlayerWallet& The();
template PlayerLevel& The();
template PlayerVip& The();
template PlayerResources& The();
template PlayerCounters& The();
template PlayerGuildCounters& The();
template PlayerTrials& The();
template PlayerBag& The();
template PlayerItemActions& The();
template PlayerItemUse& The();
template PlayerStages& The();
template PlayerHeroes& The();
template PlayerGrowth& The();
template PlayerSignIn& The();
template PlayerShops& The();
template PlayerStore& The();
template PlayerRankings& The();
template PlayerMessages& The();
template PlayerHints& The();
template PlayerHeroHints& The();
