#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"
#include "game/foundation/time/DateTime.h"

class CJsonValue;
namespace engine {
class Tween;
}

/// The search for an opponent, laid over a mode's main screen. It announces a wait, asks the server when half of it
/// has passed, and opens its doors on the opponent. It can be cancelled until it has asked.
class OpponentSearch : public Component {
public:
    using Found = Callback<void(const CJsonValue& opponent)>;
    using Request = Callback<void(const Found& onFound, const Action& onFailed)>;

    /// `onFound` gets the server's description of the opponent, when that has been shown for a moment.
    void Begin(Request ask, Found onFound);
    bool IsRunning() const { return state != State::idle; }
    /// Does nothing when it is too late.
    void Cancel();
    /// Stops the sounds of the search, which goes on.
    void Hush() const;

    Ref<Button> search_Cancel_Btn;
    Ref<SceneObject> Searching, Opponent;
    Ref<Label> _enemy_Wait_Time, _enemy_Level_Text, _enemy_Name;
    Ref<Picture> _enemy_Icon;
    List<Ref<Tween>> Doors;

private:
    enum class State { idle, searching, entering, found };
    static const Type description;

    void update() override;
    void whenDisabled() override;

    void enterFight();
    void ShowOpponent(const CJsonValue& opponent);
    Routine HandOver(CJsonValue opponent);
    void End();

    State state = State::idle;
    DateTime startwaittime; ///< UTC
    int waittime = 0;       ///< the seconds that were announced
    Request request;
    Found found;
};
