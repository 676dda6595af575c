#pragma once
#include "game/foundation/Completion.h"

/// Lets a routine wait for a callback. One that comes after the routine has ended does nothing.
///
///     const auto closed = make<Signal>();
///     dialog->onClose += closed->Raiser();
///     co_await closed;
class Signal : public Pending {
public:
    bool isDone() const override { return m_raised; }
    void Raise() { m_raised = true; }
    Action Raiser() { return {this, &Signal::Raise}; }

private:
    bool m_raised = false;
};

/// The same for a callback that brings a value.
template<class T> class Awaited final : public Signal {
public:
    Callback<void(const T&)> Taker() { return {this, &Awaited::Take}; }
    /// For a callback that stands for this value.
    Action Giver(T given) {
        return {this, [this, given] { Take(given); }};
    }
    void Take(const T& brought) {
        value = brought;
        Raise();
    }

    T value{};
};

/// The same for a `Completion`.
class AwaitedCompletion final : public Signal {
public:
    Completion Reporter() {
        return {{this, &AwaitedCompletion::Succeed}, {this, [this](const std::string&) { Raise(); }}};
    }

    bool succeeded = false;

private:
    void Succeed() {
        succeeded = true;
        Raise();
    }
};
