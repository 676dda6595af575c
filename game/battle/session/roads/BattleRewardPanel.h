#pragma once
#include "game/data/BattleType.h"
#include "game/foundation/Engine.h"

class CUIWindow;
class UIBackButton;

/// The scene between a battle and the town: it opens the result of the battle's mode, and goes on when the player is
/// done with it. It lasts until the next scene stands, so that the result covers the load.
class BattleRewardPanel : public Component {
public:
    /// Only the first window counts.
    void OnBattleRewardEnd(const Ref<CUIWindow>& window);
    static void NextScene();

    Ref<UIBackButton> BackButton;

private:
    static const Type description;

    void whenStarted() override;
    void ShowBattlereward_(Game::BattleType type);
    void ShowAramResult(bool isStory);
    void FinishAramResult();
    void OnResultClosed(Game::BattleType type);
    void ReportWithoutResult(Game::BattleType type);
    void GoBack();
    void OnSceneLoaded(const std::string& name);
    void EndScene();

    /// The window that is open, and the one that has finished.
    Ref<CUIWindow> m_window, m_uiResult;
    /// A result of the lanes ends when the player has closed it and the server has answered, in either order.
    bool closeUI = false, connect = true;
};
