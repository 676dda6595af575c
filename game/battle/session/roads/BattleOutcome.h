#pragma once
#include "game/data/BattleType.h"
#include "game/foundation/Engine.h"

class CUIWindow;

/// Shows the result window of the battle that `BattleInfo` holds, and sees to it that the battle is reported, also
/// when that window can't open.
class BattleOutcome : public Object {
public:
    /// Gets the result window, which is still open and the caller's to take away; nothing when there was none.
    using Handler = Callback<void(Ref<CUIWindow>)>;

    /// `onDone` runs once, when the player is through with the result.
    static void Present(Game::BattleType type, const Handler& onDone);

    BattleOutcome(Game::BattleType type, Handler onDone) : m_type(type), m_onDone(std::move(onDone)) {}

private:
    void ShowResult();
    void ShowAramResult();
    void ReportWithoutResult();
    void Finish();

    const Game::BattleType m_type;
    Handler m_onDone;
    Ref<CUIWindow> m_window;
    /// A result of the lanes ends when the player has closed it and the server has answered, in either order.
    bool closeUI = false, connect = true;
};
