#include "game/startup/LoginLoad.h"

#include "engine/scene/World.h"
#include "engine/widgets/text/Translations.h"
#include "game/data/CommonData.h"
#include "game/foundation/CWaitMachine.h"
#include "game/model/activities/ActivityList.h"
#include "game/model/activities/ActivityRanking.h"
#include "game/model/activities/LuckyGodManager.h"
#include "game/model/activities/RuvoCardLog.h"
#include "game/model/activities/StaticActivityQuest.h"
#include "game/model/activities/TraceBackRecord.h"
#include "game/model/guild/GuildManager.h"
#include "game/model/guild/MercenaryManager.h"
#include "game/model/heroes/HeroAlbum.h"
#include "game/model/heroes/HeroGroupList.h"
#include "game/model/player/ChangeNameManager.h"
#include "game/model/player/MainPlayer.h"
#include "game/model/player/growth/FetterManager.h"
#include "game/model/player/growth/GrowingStampRecord.h"
#include "game/model/pvp/AramManger.h"
#include "game/model/pvp/FormationPVPManager.h"
#include "game/model/quests/ActivityQuestRecord.h"
#include "game/model/quests/NewGuide.h"
#include "game/model/quests/QuestRecord.h"
#include "game/model/relics/RelicRecord.h"
#include "game/model/special/ChessBoardManager.h"
#include "game/model/special/ExpeditionManager.h"
#include "game/model/special/MineManager.h"
#include "game/model/store/GiftsManager.h"
#include "game/model/store/Purchases.h"
#include "game/net/CUIWebService.h"
#include "game/platform/Option.h"
#include "game/session/Main.h"
#include "game/ui/framework/CUIManager.h"

namespace {

constexpr const char* loginMachineName = "LoginLoad";

using LoginLoader = void (*)(MainPlayer& player, const Completion& done);

/// Their replies come in any order, so none may rely on another's. What takes several belongs in `FinishLoginLoad`.
constexpr LoginLoader loginLoaders[] = {
    [](auto& player, auto& done) { player.LoadPlayer(done); },
    [](auto& player, auto& done) { player.LoadItemBag(done); },
    [](auto& player, auto& done) { player.LoadSignin(done); },
    [](auto& player, auto& done) { player.LoadStageRecord(done); },
    [](auto& player, auto& done) { player.LoadGachaCountdown(done); },
    [](auto& player, auto& done) { player.LoadFreeStaminaRecord(done); },
    [](auto& player, auto& done) { player.GetIAPData(done); },
    [](auto& player, auto& done) { player.GetStore(done); },
    [](auto& player, auto& done) { player.GetRankMenu(done); },
    [](auto& player, auto& done) { player.LoadHeroRanking(done); },
    [](auto& player, auto& done) { player.LoadGamePost(done); },
    [](auto& player, auto& done) { player.GetShopAll(done); },
    [](auto& player, auto& done) { player.GetBlackShop(done); },
    [](auto& player, auto& done) { player.GetStoreVipInfo(done); },
    [](auto& player, auto& done) { player.LoadStageStarRecord(done); },
    [](auto& player, auto& done) { player.traceBackRecord->LoadRecord(done); },
    [](auto& player, auto& done) { player.growingStampRecord->load(done); },
    [](auto& player, auto& done) { player.fetterManager->Load(done); },
    [](auto& player, auto& done) { player.expeditionManager->LoadExpedition(done); },
    [](auto& player, auto& done) { player.Heros->LoadHeroAlbum(done); },
    [](auto& player, auto& done) { player.HeroTeam->LoadHeroGroupList(done); },
    [](auto& player, auto& done) { player.relicRecord->LoadRelic(done); },
    [](auto&, auto& done) { TheTables().GetVersionList(done); },
    [](auto& player, auto& done) { player.giftManager->LoadGift(done); },
    [](auto& player, auto& done) { player.GuildInformation->LoadGuild(done); },
    [](auto& player, auto& done) { player.Mercenarys->LoadMercenary(done); },
    [](auto& player, auto& done) { player.aramManger->LoginAramInfo(done); },
    [](auto& player, auto& done) { player.FormationPVPInfor->LoadFormation(done); },
    [](auto& player, auto& done) { player.mineManager->LoadMinePerson(done); },
    [](auto& player, auto& done) { player.ChessBoardList->LoadChessBoard(done); },
    [](auto& player, auto& done) { player.questrecord->LoadQuestList(done); },
    [](auto& player, auto& done) { player.activityQuestRecord->loadActivityQuest(done); },
    [](auto&, auto& done) { Main::Instance()->ActivityManager->LoadActivity(done); },
    [](auto& player, auto& done) { player.staticactivituquest->LoadStaticActivityQuest(done); },
    [](auto& player, auto& done) { player.activityRanking->LoadDataMain(done); },
    [](auto& player, auto& done) { player.RuvoCardLogData->GetPlayerRuvoCard(done); },
    [](auto&, auto& done) { NewGuide::Instance()->LoadCheckPoint(done); },
    [](auto&, auto& done) { LuckyGodManager::Instance()->LoadData(done); },
};

void FinishLoginLoad(const Action& onFinished) {
    MainPlayer& player = *MainPlayer::Instance();
    player.RefreshItemBag();
    player.Heros->RefreshHeroPower();
    player.activityQuestRecord->loadStatisicActivityQuest();
    player.QuestRefresh();
    player.giftManager->CheckPrivilegeHint();
    player.staticactivituquest->GetOnlineTime();
    Option::Instance()->LoadAccountSetting(Main::PlayerUniqueLabel());
    TheTables().loadLocalTextureData();
    Purchases::Instance()->Connect();
    player.changeNameManager->ChangeName(onFinished);
}

void OfferLoginLoadAgain(const Action& onFinished) {
    Ask(Translations::text("LSLoadFailed"), {nullptr, [onFinished] { LoginLoad::Start(onFinished); }}, Main::Logout);
}

} // namespace

void LoginLoad::Start(const Action& onFinished) {
    if (const Ref<SceneObject> running = World::find(loginMachineName)) running->destroyNow();
    // What is still in flight belongs to the old account, and would make the same request of the new one be dropped.
    CUIWebService::InitSendList();
    const Ref<MainPlayer> player = MainPlayer::Instance();
    player->ResetAccount();
    Main::Instance()->ActivityManager = make<ActivityList>();

    const Ref<CWaitMachine> machine = CWaitMachine::CreateInstance(true);
    machine->object().name = loginMachineName;
    for (const LoginLoader load : loginLoaders)
        machine->AddFunction({player, [&loaded = *player, load](const Completion& done) { load(loaded, done); }});
    machine->m_fnOnFinished = {nullptr, [onFinished] { FinishLoginLoad(onFinished); }};
    machine->m_fnOnFailed = {nullptr, [onFinished](const List<std::string>&) { OfferLoginLoadAgain(onFinished); }};
    machine->Active(true);
}
