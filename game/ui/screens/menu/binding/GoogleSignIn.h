#pragma once
#include "game/session/SavedLogin.h"

/// Gets what logs in or binds with Google Play Games: the user, and a server auth code that hasn't been sent before.
class GoogleSignIn : public Object {
public:
    /// Exactly one of the two runs; `onFailed` once the player has read why.
    static void Start(Callback<void(const Credentials&)> onReady, Action onFailed);

    GoogleSignIn(Callback<void(const Credentials&)> onReady, Action onFailed)
        : m_onReady(std::move(onReady)), m_onFailed(std::move(onFailed)) {}

private:
    void OnSignedIn(bool success);
    void OnCode(const std::string& code);
    void Fail() const;

    const Callback<void(const Credentials&)> m_onReady;
    const Action m_onFailed;
};
