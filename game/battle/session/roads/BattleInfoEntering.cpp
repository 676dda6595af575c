#include "engine/widgets/Widgets.h"
#include "game/battle/session/roads/LoadingPages.h"
#include "game/data/CommonData.h"
#include "game/model/ModelRequest.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/guild/GuildManager.h"
#include "game/model/guild/MercenaryManager.h"
#include "game/model/heroes/Hero.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerCounters.h"
#include "game/model/player/PlayerStages.h"
#include "game/model/player/PlayerTrials.h"
#include "game/model/special/ExpeditionManager.h"
#include "game/session/Main.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/routing/ScreenLinks.h"

namespace {

constexpr int arenaLevel = 90013, aramLevel = 90021, formationLevel = 90032, mineLevel = 90039,
              worldBossLevel = 1000001;
constexpr int arenaTeam = 2, twoDeviceTeam = 4, newAramTeam = 5, mineTeam = 8, nationalWarsTeam = 9;

/// The "errorcode" of a refused entry.
enum Refusal { notInGuild = 5, modeClosed = 6, mercenaryGone = 8, eventOver = 1013 };

/// As the player would, so that the town comes back when they were the last.
void CloseTwoWindows() {
    for (int i = 0; i < 2; ++i)
        if (const Ref<CUIWindow> top = TheWindows().LastWindow()) top->OnClose();
}

void ExplainRefusal(int code, const std::string& msg) {
    const auto reloadMercenaries = [] { ThePlayer().Mercenarys->LoadMercenary({}); };
    switch (code) {
    case notInGuild:
        if (msg != "Can Not Play") return ThePlayer().GuildInformation->NotInGuild();
        // Others have finished it since the player looked.
        ThePlayer().GuildInformation->GetGuildInstanceList({});
        return Alert(Translations::text("UI20807"));
    case mercenaryGone:
        return TellWithButton(Translations::text("UI20698"), Translations::text("UI20820"), reloadMercenaries);
    case modeClosed: return Tell(Translations::text("UI130024"), CloseTwoWindows);
    case eventOver: return Tell(Translations::text("UI1013"));
    default: return Tell(msg);
    }
}

void TakeStoryOpponents(int levelID, List<Ref<Hero>>& team) {
    CommonData& tables = TheTables();
    if (!tables.mAramEnemyHeroTable.HasKey(levelID)) return;
    team.clear();
    for (const TableRow& row : tables.mAramEnemyHeroTable.GetDataList(levelID))
        if (const int heroID = row.Get("HeroID", 0); tables.mHeroTable.HasKey(heroID))
            team.add(make<Hero>(heroID, 1, 1, 1));
}

} // namespace

void BattleInfo::ForgetLastBattle() {
    IsPVP = IsNewGuide = false;
    exDifficulty = -1;
    exHeroList.clear();
    roomID.clear();
    exitID.clear();
    MercenaryUseCount = 0;
    MaxAutoSpeed = ThePlayer().GetVIPService("AutoSpeed");
}

void BattleInfo::EnterInstance(int LevelID, const Action& action, bool bag) {
    if (bag && !CUIManager::CheckEquipmentBag()) return;
    ForgetLastBattle();
    ModelRequest("fighting/enterinstance",
                 ValueMap{{"levelID", LevelID}, {"accountID", MercenaryAccountID}, {"heroID", MercenaryHeroID}})
        .ReaderChecksErrors()
        .Send([this, LevelID](const CJsonValue& reply) { return ReadEntry(LevelID, reply); },
              Action{this, [this, LevelID, action] { Enter(LevelID, action); }});
}

void BattleInfo::FightLevel(int level) {
    teamGroupID = TheTables().mLevelTable.GetValue(level, "Team", 0);
    LevelPower = getLevelPower(level);
    EnterInstance(level, [] { ToFightingScene(); });
}

Result<> BattleInfo::ReadEntry(int LevelID, const CJsonValue& reply) {
    if (const int code = reply.Get<int>("errorcode"); code >= 1) {
        ExplainRefusal(code, reply.Get<std::string>("msg"));
        return ModelRequest::Refused();
    }
    const CJsonValue instance = reply.Child("instance");
    if (!instance.ContainsAll({"dungeonID", "levelID"})) return ModelRequest::Lacks("the dungeon");

    if (reply.Contains("RoomID")) {
        roomID = reply.Get<std::string>("RoomID");
        exitID = reply.Get<std::string>("ExitID");
    }
    BattleType = getLevelBattleType(LevelID);
    CountEntry(LevelID);
    IsNewGuide = !The<PlayerStages>().GetStageRecord(LevelID);
    DropInfo = instance.GetMap();
    dungeonID = instance.Get<int>("dungeonID");
    levelID = instance.Get<int>("levelID");
    ThePlayer().SetStamina(reply.Get<unsigned>("stamina"), reply.Get<int>("staminatimer"));
    return {};
}

void BattleInfo::CountEntry(int LevelID) {
    using enum Game::BattleType;
    Player& player = ThePlayer();
    if (MercenaryAccountID != 0) player.Mercenarys->PayFee();
    if (MercenaryAccountID != 0 && BattleType == Expedition) {
        maxMercenaryUseCount = player.GetVIPService("ExpeditionMercenaryCount");
        MercenaryUseCount = player.expeditionManager->exmercenary->Count;
        player.expeditionManager->exmercenary->feeDue = 0;
    } else if (MercenaryAccountID != 0) {
        maxMercenaryUseCount = player.GetVIPService("FriendCount");
        player.Mercenarys->MarkUsed(BattleType, MercenaryAccountID);
        player.QuestUseSystem(QuestSystem::UseMercenary, 1);
    }
    if (BattleType == Guild) ++player.GuildInformation->GuildInstancelist[LevelID];
    if (BattleType == Unlimited) {
        player.QuestUseSystem(QuestSystem::EndlessPlay, 1);
        player.QuestAddRecord(QuestType::endlessDungeon, 0, 1);
    }
}

void BattleInfo::TakeExpeditionState() {
    const ExpeditionManager& expedition = *ThePlayer().expeditionManager;
    exDifficulty = expedition.exDifficulty;
    if (const int progress = The<PlayerTrials>().ExpeditionRecord; expedition.exForce.hasIndex(progress))
        exForce = expedition.exForce[progress];
    exHeroList = expedition.exHeroDict;
}

void BattleInfo::Enter(int LevelID, const Action& action) {
    using enum Game::BattleType;
    ForgetLaneMatch();
    BattleType = getLevelBattleType(LevelID);
    if (BattleType == Expedition) {
        TakeExpeditionState();
        for (const Ref<Hero>& hero : MembersOf(teamGroupID))
            ThePlayer().expeditionManager->updataexHeroList(hero->m_iHeroID);
    }
    if (BattleType == ARAMStory) {
        ThePlayer().QuestAddRecord(QuestType::ARAMCount, 0, 1);
        TakeStoryOpponents(LevelID, PVPOpponentTeam);
    }
    // Not every screen that leads here has rated the team; the last level looked at must not count for this one.
    LevelPower = getLevelPower(LevelID);
    ForceRate = RateOf(BattleType, teamGroupID);
    SetMyHeroOtherParameter();
    action.callIfSet();
}

void BattleInfo::BeginMode(int level, std::optional<int> teamID) {
    ForgetLastBattle();
    levelID = dungeonID = level;
    teamGroupID = teamID.value_or(teamGroupID);
    BattleType = getLevelBattleType(level);
    ForceRate = 100;
}

void BattleInfo::EnterFormationPVP() {
    ThePlayer().fnUpdateUI();
    BeginMode(formationLevel, {});
    ToFightingScene();
}

void BattleInfo::EnterWorldBoss() {
    BeginMode(worldBossLevel, worldBossTeam);
    SetMyHeroOtherParameter();
    ToFightingScene();
}

void BattleInfo::EnterMineBattle() {
    BeginMode(mineLevel, mineTeam);
    ForceRate = RateOf(Game::BattleType::Mine, mineTeam);
    SetMyHeroOtherParameter();
    GUtTableKey1<int>& difficulties = TheTables().mMineDifficulty;
    const int meanLevel = (_enemyLevel + ThePlayer().Level()) / 2;
    for (const int fromLevel : difficulties.GetIDList()) {
        if (fromLevel > meanLevel) continue;
        exDifficulty = difficulties.GetValue(fromLevel, "Difficulty", 0);
        break;
    }
    ToFightingScene();
}

void BattleInfo::EnterNationalWarsBattle() {
    BeginMode(arenaLevel, nationalWarsTeam);
    ForceRate = RateOf(Game::BattleType::NationalWars, nationalWarsTeam);
    SetMyHeroOtherParameter();
    ToFightingScene();
}

void BattleInfo::EnterARAM(int _dungeonID) {
    Player& player = ThePlayer();
    BeginMode(_dungeonID, _dungeonID == threeLaneLevelID ? std::optional(newAramTeam) : std::nullopt);
    BattleType = Game::BattleType::ARAM;
    const DateTime restEnd = ServerClock::ServerTimeIn(TheTables().GetSettingInt("AramGuildMercenaryCDTime"));
    for (const auto& [account, hero] :
         {std::pair(MercenaryAccountID, MercenaryHeroID), std::pair(MercenaryAccountID2, MercenaryHeroID2)}) {
        if (account == 0) continue;
        player.Mercenarys->MarkUsed(BattleType, account);
        player.Mercenarys->RestUntil(account, hero, restEnd);
    }
    player.fnUpdateUI();
    SetMyHeroOtherParameter();
    player.QuestAddRecord(QuestType::ARAMCount, 0, 1);
    ToFightingScene();
}

void BattleInfo::Networking_EnterARAM_Server() {
    BeginMode(aramLevel, twoDeviceTeam);
    roomID = "900211";
    exitID = "Jail01door1";
    isEnemyPlayerCreated = false;
    PVPOpponentTeam.clear();
    ToFightingScene(false);
}

void BattleInfo::Networking_EnterARAM_Client(bool isClient) {
    teamGroupID = twoDeviceTeam;
    if (isClient) ToOtherScene(NetworkingScene);
}

void BattleInfo::EnterPVP() {
    constexpr float overlayDelaySeconds = 2;
    const Ref<SceneObject> page = LoadingPages::ShowArenaPage();
    const auto removePage = [page](const std::string&) {
        if (page) page->destroy();
    };
    ModelRequest("arena/enterpvp", ValueMap{{"pvpCount", The<PlayerCounters>().PVPCount}, {"oppID", OpponentID}})
        .OverlayAfter(overlayDelaySeconds)
        .Send(this, &BattleInfo::ReadArenaEntry, Completion([] { ToFightingScene(); }, {nullptr, removePage}));
}

Result<> BattleInfo::ReadArenaEntry(const CJsonValue& reply) {
    if (reply.Entries("Team").empty()) return ModelRequest::Lacks("the opponents");
    ThePlayer().QuestUseSystem(QuestSystem::PVP, 1);
    ++The<PlayerCounters>().PVPCount;
    BeginMode(arenaLevel, arenaTeam);
    IsPVP = true;
    ForceRate = RateOf(BattleType, arenaTeam);
    ReadOpponentTeam(reply);
    SetMyHeroOtherParameter();
    return {};
}

void BattleInfo::ReadOpponentTeam(const CJsonValue& reply, std::string_view heroesKey) {
    SetPvPOtherAttr(reply.Get<ValueMap>("OthreAttr"));
    PVPOpponentTeam.clear();
    for (const CJsonValue& record : reply.Entries(heroesKey)) {
        const auto hero = make<Hero>(record.GetMap());
        if (hero->m_iNowskin != 0) hero->ChangeSKin(hero->m_iNowskin);
        SetEnemyHeroOtherParameter(*hero);
        PVPOpponentTeam.add(hero);
    }
}
