#pragma once
#include "game/data/BattleType.h"
#include "game/foundation/Engine.h"

class CUIWindow;
class UIBackButton;

/// The scene between a battle and the town: it opens the result of the battle's mode, and goes on when the player is
/// done with it. It lasts until the town stands, so that the result covers the load.
class BattleRewardPanel : public Component {
public:
    /// Only the first window counts.
    void OnBattleRewardEnd(const Ref<CUIWindow>& window);
    void NextScene();

    Ref<UIBackButton> BackButton;

private:
    static const Type description;

    void whenStarted() override;
    void ShowBattlereward_(Game::BattleType type);
    void OnResultClosed(Game::BattleType type, const Ref<CUIWindow>& window);
    void GoBack();
    void OnSceneLoaded(const std::string& name);
    void EndScene();

    /// The result window that has finished.
    Ref<CUIWindow> m_uiResult;
};
