#include "game/battle/session/roads/BattleRewardPanel.h"

#include "engine/scene/Scenes.h"
#include "game/data/CommonData.h"
#include "game/model/Feedback.h"
#include "game/model/battle/BattleInfo.h"
#include "game/model/heroes/Hero.h"
#include "game/model/heroes/HeroGroup.h"
#include "game/model/player/MainPlayer.h"
#include "game/net/CJsonValue.h"
#include "game/session/Main.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/controls/UIBackButton.h"
#include "game/ui/framework/routing/ScreenLinks.h"

DESCRIBE(BattleRewardPanel, BackButton, ("private"), m_window, m_uiResult, closeUI, connect)

namespace {

using enum Game::BattleType;

constexpr int nationalWarsLevel = 1100001;
constexpr const char* clearRequest = "fighting/clearinstance";
/// The request shows no overlay of its own, and closes the one that we open.
constexpr float callersOverlay = -2;

Game::BattleType TypeOfResult(const BattleInfo& session) {
    if (session.IsNationalWars) return NationalWars;
    return session.IsPVP ? PVP : BattleInfo::getLevelBattleType(session.levelID);
}

bool IsArena(Game::BattleType type) { return type == PVP || type == PVP2 || type == PVP4; }

/// Copies, so that the window can show them growing from what they were.
Dictionary<int, Ref<Hero>> TeamOf(const BattleInfo& session) {
    Dictionary<int, Ref<Hero>> team;
    for (int slot = 0; slot < HeroGroup::GROUP_SIZE; ++slot)
        if (const Ref<Hero> hero = ThePlayer().GetTeamMember(session.teamGroupID, slot)) team[slot] = make<Hero>(*hero);
    return team;
}

} // namespace

void BattleRewardPanel::whenStarted() {
    BattleInfo& session = *BattleInfo::Instance();
    session.BattleRewardEnd = false;
    object().root()->keepAcrossScenes();
    Scenes::loaded += {this, [this](const std::string& name, SceneMode) { OnSceneLoaded(name); }};
    TheWindows().setLobbyLock = {};
    if (BackButton) BackButton->onClick = {this, &BattleRewardPanel::GoBack};
    if (session.IsShowBattleReward()) ShowBattlereward_(TypeOfResult(session));
    else OnBattleRewardEnd(nullptr);
}

void BattleRewardPanel::ShowBattlereward_(Game::BattleType type) {
    if (type == ARAM || type == ARAMStory) return ShowAramResult(type == ARAMStory);
    const auto& link = ScreenLinks::BattleResult;
    const Ref<SceneObject> window = link.IsBuiltOrLog() ? link.ScreenLink::Open(ShowWindowParam::eMask) : nullptr;
    if (!window) return ReportWithoutResult(type);

    const BattleInfo& session = *BattleInfo::Instance();
    const CJsonValue record = CJsonValue::CreateFromObject(session.ClearInfo);
    const bool hasStars = TheTables().mLevelTable.GetValue(session.levelID, "LevelTime", 0) >= 0;
    m_window = window->get<CUIWindow>();
    link.Fill(window, {.type = type,
                       .levelID = session.levelID,
                       .team = TeamOf(session),
                       .won = session.pvptype == BattleInfo::PVPtype::win,
                       .stars = hasStars ? record.Get<int>("getRank") : 0,
                       .guildPoints = record.Get<int>("Guild"),
                       .onClosed = {this, [this, type] { OnResultClosed(type); }}});
}

void BattleRewardPanel::OnResultClosed(Game::BattleType type) {
    BattleInfo& session = *BattleInfo::Instance();
    if (type == NationalWars) {
        session.levelID = nationalWarsLevel;
        return NextScene();
    }
    OnBattleRewardEnd(m_window);
    if (type == Unlimited) ThePlayer().fnUpdateUI();
    if (type == PVP3 || (IsArena(type) && session.pvptype == BattleInfo::PVPtype::win))
        ThePlayer().LoadMailBox([] { Badges::Refresh(HintType::eMail); });
}

// The window would have sent the report and credited the reply. Without it, the account is simply read anew.
// Unfinished: the reports of the world boss, the mine and the national wars, which come with those modes.
void BattleRewardPanel::ReportWithoutResult(Game::BattleType type) {
    BattleInfo& session = *BattleInfo::Instance();
    const Action goOn{this, [this, type] { OnResultClosed(type); }};
    const Completion reported = Completion::Regardless({this, [goOn] { Main::DownloadNecessaryData(goOn); }});
    if (IsArena(type)) session.ClearPVP(session.pvptype, reported);
    else if (type == PVP3) session.ClearFormationPVP(session.pvptype, reported);
    else if (type == WorldBoss || type == Mine || type == NationalWars) goOn();
    else session.returnDataToServer(reported, 0);
}

void BattleRewardPanel::ShowAramResult(bool isStory) {
    BattleInfo& session = *BattleInfo::Instance();
    const bool won = session.pvptype == BattleInfo::PVPtype::win;
    const auto close = [this, isStory] {
        closeUI = true;
        if (connect && isStory) OpenConnecting(clearRequest);
        FinishAramResult();
    };
    const Completion answered = Completion::Regardless({this, [this] {
                                                            connect = false;
                                                            CloseConnecting(clearRequest);
                                                            FinishAramResult();
                                                        }});

    const auto& link = ScreenLinks::AramResult;
    const int points = isStory ? 0 : session._mypoint;
    const int gain = isStory ? 0 : (won ? session._winPoint : session._losePoint) - points;
    const Ref<SceneObject> window = link.IsBuiltOrLog() ? link.Open({}, won, points, gain, {this, close}) : nullptr;
    m_window = window ? window->get<CUIWindow>() : nullptr;
    closeUI = !window;

    if (!isStory) session.ClearAram(session.pvptype, m_window, answered);
    else if (won) session.returnDataToServer(answered, callersOverlay);
    else answered();
}

void BattleRewardPanel::FinishAramResult() {
    if (closeUI && !connect) OnBattleRewardEnd(m_window);
}

void BattleRewardPanel::GoBack() {
    CUIManager& windows = TheWindows();
    if (windows.LastWindow() && windows.LastPath() != ScreenLinks::LevelInfo.path) windows.UndoLastWindow();
    else OnBattleRewardEnd(m_uiResult);
}

void BattleRewardPanel::OnBattleRewardEnd(const Ref<CUIWindow>& window) {
    if (m_uiResult) return;
    m_uiResult = window;
    NextScene();
}

void BattleRewardPanel::NextScene() { Scenes::load(Main::LobbyScene); }

void BattleRewardPanel::OnSceneLoaded(const std::string& name) {
    if (name == BattleInfo::RewardScene) return;
    if (m_uiResult) m_uiResult->object().destroy();
    EndScene();
}

void BattleRewardPanel::EndScene() {
    BattleInfo& session = *BattleInfo::Instance();
    session.BattleRewardEnd = true;
    session.ClearInfo.clear();
    session.returnData.clear();
    object().root()->destroy();
}
