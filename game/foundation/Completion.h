#pragma once
#include "game/foundation/Engine.h"

/// How a loader reports, exactly once: `done()` when it has succeeded, `done.Fail(reason)` when it hasn't.
/// Any action can stand in for it. `Fail` runs that one too, but a `ModelRequest` that fails doesn't.
///
///     void PlayerTitles::Load(const Completion& done) {
///         LoadNames(done.After({this, [this, done] { LoadRanks(done); }}));
///     }
class Completion : public Action {
public:
    using FailureHandler = Callback<void(const std::string& reason)>;

    using Action::Action;
    Completion() = default;
    Completion(Action succeeded) : Action(std::move(succeeded)) {}
    Completion(Action succeeded, FailureHandler failed) : Action(std::move(succeeded)), failed(std::move(failed)) {}

    /// Runs the action whether the server agrees or not.
    static Completion Regardless(const Action& action) {
        return {action, {nullptr, [action](const std::string&) { action(); }}};
    }

    void Fail(const std::string& reason) const {
        if (failed) failed(reason);
        else callIfSet();
    }
    /// For an earlier step of the same loader: its success runs `next`, and its failure is this one's.
    Completion After(Action next) const { return {std::move(next), failed}; }
    /// False when `Fail` would run the action that stands in.
    bool HandlesFailure() const { return failed != nullptr; }

private:
    FailureHandler failed;
};
