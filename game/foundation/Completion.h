#pragma once
#include "game/foundation/Engine.h"

/// How a loader reports, exactly once: `done()` when it has succeeded, `done.Fail(reason)` when it hasn't.
/// Any action can stand in for it; that one is then called either way.
class Completion : public Action {
public:
    using FailureHandler = Callback<void(const std::string& reason)>;

    using Action::Action;
    Completion() = default;
    Completion(Action succeeded) : Action(std::move(succeeded)) {}
    Completion(Action succeeded, FailureHandler failed) : Action(std::move(succeeded)), failed(std::move(failed)) {}

    /// For an action that must not run after a failure.
    static Completion OnSuccess(Action succeeded) {
        return {std::move(succeeded), [](const std::string&) {}};
    }

    void Fail(const std::string& reason) const {
        if (failed) failed(reason);
        else callIfSet();
    }

private:
    FailureHandler failed;
};
