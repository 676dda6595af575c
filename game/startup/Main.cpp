#include "game/session/Main.h"

#include "engine/app/LaunchOptions.h"
#include "engine/assets/Preferences.h"
#include "engine/device/Device.h"
#include "engine/display/Display.h"
#include "engine/net/Uuid.h"
#include "game/assets/ResourcesLoader.h"
#include "game/audio/GameSoundManager.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/battle/session/checkpoint/PlayerPrefController.h"
#include "game/data/CommonData.h"
#include "game/devtools/DevTools.h"
#include "game/foundation/scene/Screen.h"
#include "game/lobby/screen/UILobby.h"
#include "game/model/activities/ActivityList.h"
#include "game/model/activities/ChargeActivity.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/messages/GamePost.h"
#include "game/model/messages/PushNotification.h"
#include "game/model/quests/NewGuide.h"
#include "game/net/CUIWebService.h"
#include "game/platform/DeviceBridges.h"
#include "game/platform/Option.h"
#include "game/platform/PlayGamesManager.h"

DESCRIBE(Main, ("private"), AreaList, PortalPostList, BindIDMap, CancelBind, ActivityManager, m_config, m_languageList,
         m_area, m_gameServerID, m_portalAccountID, m_lastDayCheck, m_nextDayCheck, m_dailyResetHour, m_initialized,
         m_servicesStarted, m_tableDataParsed, m_newGuideLogin)

Main::Main() : ActivityManager(make<ActivityList>()) {}

void Main::whenCreated() {
    m_config = Configuration::Load();
    m_languageList = m_config.LanguageList;
    Display::targetFrameRate = m_config.TargetFrameRate;
    GameSoundManager::Instance();
    LoadBindings();
    m_initialized = true;
}

std::string Main::Platform() { return Device::platform(); }

std::string Main::GetMachineID() {
    if (Preferences::text("IdentifierID").empty()) {
        Preferences::setText("IdentifierID", newUuid());
        Preferences::save();
    }
    return Preferences::text("IdentifierID");
}

bool Main::IsHDResolution() { return Screen::width() >= 1280 && Screen::height() >= 720; }

void Main::StartServices() {
    if (std::exchange(m_servicesStarted, true)) return;
    const std::string& practiceServer = LaunchOptions::current.server;
    CUIWebService::m_sAreaURL = practiceServer.empty() ? m_config.AreaUrl : practiceServer + "/area/";
    CUIWebService::InitEvent();
    DevTools::Start(m_config);
    FullScreenBridge::Instance();
    PushNotification::Instance();
    PlayGamesManager::SignInSilently({});
}

void Main::ParseTableDatas() {
    if (m_tableDataParsed) return;
    NewGuide::Instance()->Initialize();
    m_tableDataParsed = true;
}

List<int> Main::GetActiveHeroList() {
    auto& heroes = TheTables().mHeroTable;
    List<int> listed = heroes.GetIDList();
    listed.removeIf([&heroes](int id) {
        const TableRow hero = heroes.Row(id);
        return hero.Get("InHeroUI", 0) < 1 || hero.Get("HeroDataMainID", 0) != id;
    });
    return listed;
}

Ref<ResourcesLoader> Main::Loader() { return object().getOrAdd<ResourcesLoader>(); }

void Main::UpdateChargeActivity(int amount) {
    for (const Ref<ChargeActivity>& activity : ActivityManager->m_listChargeActivity) {
        if (!activity->IsActive()) continue;
        activity->CountPurchase(amount);
        if (const Ref<UILobby> lobby = UILobby::Instance()) lobby->CloseFirstCharge();
    }
    ActivityManager->setActivityInfo();
}

void Main::SaveFightData() {
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    if (battle && BattleInfo::Instance()->inBattle) battle->SaveController()->OnApplicationQuitSave();
}

// The player's online time and the local notifications hear of a pause themselves; the frame loop then writes the file.
void Main::SaveSession() {
    SaveFightData();
    Option::Instance()->SaveSettings();
}
