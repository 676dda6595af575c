#pragma once
#include "game/foundation/Completion.h"

/// Runs loaders, all at once or one after another, and calls back when every one has reported. It is used once, lives
/// across scene loads and removes itself.
///
///     const auto machine = CWaitMachine::CreateInstance(true);
///     machine->AddFunction({player, &MainPlayer::LoadHeroes});
///     machine->m_fnOnFinished = {this, &Main::EnterLobby};
///     machine->Active(true);
class CWaitMachine : public Component {
public:
    /// It may report inside the call or in a later frame. One that raises a fault has failed.
    using Function = Callback<void(Completion)>;

    static Ref<CWaitMachine> CreateInstance(bool active_all);

    /// Before `Active`. An empty function is ignored.
    void AddFunction(Function fn);
    /// Starts the functions; without any, the machine finishes at once.
    void Active(bool active_all);

    Action m_fnOnFinished;
    /// When set, it runs in place of `m_fnOnFinished` if any function has failed; all have reported by then.
    Callback<void(const List<std::string>& reasons)> m_fnOnFailed;

private:
    static const Type description;

    struct State {
        Function m_fnFunction;
        bool m_bReady = false;
    };

    void ActiveState(int index);
    void OnReported(int index, const std::optional<std::string>& failure);
    void CheckReady();
    void OnEnd();

    List<State> m_StateList;
    List<std::string> m_Failures;
    bool m_bActiveAll = true;
};
