#include "game/battle/session/roads/BattleRewardPanel.h"

#include "engine/scene/Scenes.h"
#include "game/battle/session/roads/BattleOutcome.h"
#include "game/model/battle/BattleInfo.h"
#include "game/session/Main.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/controls/UIBackButton.h"
#include "game/ui/framework/routing/ScreenLinks.h"

DESCRIBE(BattleRewardPanel, BackButton, ("private"), m_uiResult)

namespace {

using enum Game::BattleType;

constexpr int nationalWarsLevel = 1100001;
Game::BattleType TypeOfResult(const BattleInfo& session) {
    if (session.IsNationalWars) return NationalWars;
    return session.IsPVP ? PVP : BattleInfo::getLevelBattleType(session.levelID);
}

} // namespace

void BattleRewardPanel::whenStarted() {
    BattleInfo& session = *BattleInfo::Instance();
    session.BattleRewardEnd = false;
    Scenes::loaded += {this, [this](const std::string& name, SceneMode) { OnSceneLoaded(name); }};
    TheWindows().setLobbyLock = {};
    if (BackButton) BackButton->onClick = {this, &BattleRewardPanel::GoBack};
    if (session.IsShowBattleReward()) ShowBattlereward_(TypeOfResult(session));
    else OnBattleRewardEnd(nullptr);
}

void BattleRewardPanel::ShowBattlereward_(Game::BattleType type) {
    BattleOutcome::Present(type, {this, [this, type](Ref<CUIWindow> window) { OnResultClosed(type, window); }});
}

void BattleRewardPanel::OnResultClosed(Game::BattleType type, const Ref<CUIWindow>& window) {
    if (type != NationalWars) return OnBattleRewardEnd(window);
    BattleInfo::Instance()->levelID = nationalWarsLevel;
    NextScene();
}

void BattleRewardPanel::GoBack() {
    CUIManager& windows = TheWindows();
    if (windows.LastWindow() && windows.LastPath() != ScreenLinks::LevelInfo.path) return windows.UndoLastWindow();
    // The result knows the battle's level, to which the town returns.
    if (const Ref<CUIWindow> result = windows.GetWindow(ScreenLinks::BattleResult.path)) result->OnClose();
    else OnBattleRewardEnd(m_uiResult);
}

void BattleRewardPanel::OnBattleRewardEnd(const Ref<CUIWindow>& window) {
    if (m_uiResult) return;
    m_uiResult = window;
    NextScene();
}

// A battle that is started from here must not find this camera, so the panel stays only for the town.
void BattleRewardPanel::NextScene() {
    object().root()->keepAcrossScenes();
    Scenes::load(Main::LobbyScene);
}

void BattleRewardPanel::OnSceneLoaded(const std::string& name) {
    if (name == BattleInfo::RewardScene) return;
    if (m_uiResult) m_uiResult->object().destroy();
    EndScene();
}

void BattleRewardPanel::EndScene() {
    BattleInfo& session = *BattleInfo::Instance();
    session.ClearInfo.clear();
    session.returnData.clear();
    // At once, or the town's loading page would be put before this camera, and go with it.
    object().root()->destroyNow();
}
