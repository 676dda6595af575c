#pragma once
#include "game/foundation/Engine.h"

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

/// The same for a callback that brings a value. After a plain `Raise` it is the default one.
template<class T> class Awaited final : public Signal {
public:
    Callback<void(const T&)> Taker() { return {this, &Awaited::Take}; }
    void Take(const T& brought) {
        value = brought;
        Raise();
    }

    T value{};
};
