#include "engine/scene/Scenes.h"
#include "engine/widgets/text/Translations.h"
#include "game/data/CommonData.h"
#include "game/lobby/screen/UILobby.h"
#include "game/model/activities/ActivityList.h"
#include "game/model/activities/ActivityRanking.h"
#include "game/model/activities/LuckyGodManager.h"
#include "game/model/messages/MailBadges.h"
#include "game/model/messages/PushNotification.h"
#include "game/model/player/MainPlayer.h"
#include "game/model/player/PlayerCounters.h"
#include "game/model/player/PlayerSignIn.h"
#include "game/model/player/PlayerStages.h"
#include "game/model/player/PlayerVip.h"
#include "game/model/player/money/PlayerResources.h"
#include "game/model/player/money/PlayerStore.h"
#include "game/model/pvp/AramManger.h"
#include "game/model/quests/ActivityQuestRecord.h"
#include "game/model/quests/QuestRecord.h"
#include "game/model/store/GiftsManager.h"
#include "game/net/CUIWebService.h"
#include "game/session/Main.h"
#include "game/ui/framework/CUIManager.h"

namespace {

int WrapHour(int hour) { return (hour % 24 + 24) % 24; }

/// While the day hasn't begun. Long enough not to bother the player, who is told of each refusal.
constexpr int minutesBetweenDayChecks = 10;

/// The lobby may be gone by the time a reply comes. What is open above it shows the change too.
Action WhileInLobby(void (UILobby::*refresh)()) {
    return {nullptr, [refresh] {
                if (const Ref<UILobby> lobby = UILobby::Instance()) (*lobby.*refresh)();
                TheWindows().RefreshAllWindows();
            }};
}

} // namespace

int Main::ServerUTCHour() {
    const int minutes = truncateToInt(ServerUtcDiff().totalMinutes());
    return minutes / 60 + (minutes % 60 > 0) - (minutes % 60 < 0);
}

int Main::HourToServerUTCHour(int hour) { return WrapHour(hour - ServerUTCHour()); }

int Main::UTCHourToHour(int hour) { return WrapHour(hour + DateTime::now().deviceOffset().hours()); }

void Main::GetFreeStamina(int& offerID, int& nextOfferID) {
    auto& offers = TheTables().mFreeStaminaTable;
    const int hour = ServerTime().hour();
    offerID = nextOfferID = 0;
    for (const int id : offers.GetIDList()) {
        if (The<PlayerResources>().FreeStaminaRecord.contains(id)) continue;
        const TableRow offer = offers.Row(id);
        const bool isLater = hour < offer.Get("StartHour", 0);
        if (isLater && nextOfferID == 0) nextOfferID = id;
        if (!isLater && hour < offer.Get("EndHour", 0) && offerID == 0) offerID = id;
    }
    if (nextOfferID == 0 && offers.Count() > 0) nextOfferID = offers.GetIDList().front();
}

bool Main::IsNewDayAhead() {
    if (!m_dailyResetHour) m_dailyResetHour = TheTables().GetSettingInt("DailyResetHour");
    return GameDayOf(ServerTime(), *m_dailyResetHour) > GameDayOf(m_lastDayCheck, *m_dailyResetHour);
}

void Main::CheckDay(const Action& onFinished) {
    const DateTime now = ServerTime();
    if (Scenes::currentName() != LobbyScene || !IsNewDayAhead() || now < m_nextDayCheck) return onFinished.callIfSet();

    const DateTime lastCheck = std::exchange(m_lastDayCheck, now);
    const int session = ThePlayer().Session();
    const auto onStatus = [this, onFinished, lastCheck, session,
                           assetUrl = CUIWebService::m_sAssetURL](const CJsonValue&) {
        // No overlay covers the wait, so the player may have logged out meanwhile.
        if (ThePlayer().Session() != session) return;
        // Only a login downloads bundles.
        if (CUIWebService::m_sAssetURL != assetUrl) Logout();
        else RequestNewDay(lastCheck, onFinished);
    };
    RequestPortal(false, true, true, {this, onStatus});
}

void Main::RequestNewDay(DateTime lastCheck, const Action& onFinished) {
    // A refusal doesn't tell whether the day has begun, and to a clock that is a little ahead of the server's it hasn't
    // yet. Either way the question stays open.
    const auto onNotBegun = [this, lastCheck, onFinished] {
        m_lastDayCheck = lastCheck;
        m_nextDayCheck = ServerTime() + TimeSpan::fromMinutes(minutesBetweenDayChecks);
        onFinished.callIfSet();
    };
    const auto onReply = [this, onFinished, onNotBegun](const WebService::CWebServiceResult& result) {
        if (trim(result.jsonValue().ToString()) != "true") return onNotBegun();
        // Until the calendar has come, yesterday's says what the player has signed and which gifts are left. The reset
        // asks for it as well, and that request gives way to this one.
        The<PlayerSignIn>().LoadSignin("", onFinished ? Completion::Regardless(onFinished) : Completion());
        BeginNewDay();
    };
    CUIWebService::RequestWithConnectUI("player/checkday", "{}", true, Translations::text("LS102"), true,
                                        {this, onReply}, {this, [onNotBegun](int) { onNotBegun(); }});
    ThePlayer().giftManager->LoadGift("", {});
}

// The new day is older than the client's reset: by the way to the server, or by a whole battle.
void Main::LoadUsesOfToday() {
    Player& player = ThePlayer();
    const Completion redraw{nullptr, [] {
                                TheWindows().RefreshAllWindows();
                                TheWindows().UpdateAllHints();
                            }};
    The<PlayerCounters>().LoadCounters(redraw);
    The<PlayerStages>().LoadStageRecord(redraw);
    The<PlayerResources>().LoadFreeStaminaRecord(redraw);
    player.questrecord->LoadQuestList(redraw);
    player.aramManger->LoginAramInfo(redraw);
    The<PlayerVip>().RefreshVipPacks(redraw);
    The<PlayerStore>().GetStore(redraw);
    LuckyGodManager::Instance()->LoadData(WhileInLobby(&UILobby::LobbyNewBtnRefresh));
}

void Main::BeginNewDay() {
    Player& player = ThePlayer();
    MainPlayer::Instance()->DateReset();
    LoadUsesOfToday();
    ReloadMailBadges();
    PushNotification::Instance()->checkFreeStaminaNotify();
    player.activityQuestRecord->loadActivityQuest("", WhileInLobby(&UILobby::LobbyNewBtnRefresh));
    TheTables().GetVersionList("", WhileInLobby(&UILobby::RefreshLobbyButton));
    ActivityManager->LoadActivity(WhileInLobby(&UILobby::LobbyNewBtnRefresh));
    player.activityRanking->LoadDataMain(WhileInLobby(&UILobby::RefreshLobbyButton));
}
