#pragma once
#include "game/foundation/Engine.h"

/// Signing in to Google Play Games. Callbacks run in a later frame.
class PlayGamesManager {
public:
    static bool IsSignedIn();
    /// Both are empty while nobody is signed in.
    static std::string UserId();
    static std::string ServerAuthCode();

    static void SignIn(Callback<void(bool success)> onFinished);
    /// Shows nothing; it fails for a player who hasn't signed in before.
    static void SignInSilently(Callback<void(bool success)> onFinished);
    static void SignOut();
    /// A code is good for one login. The new one is empty when the service has none to give.
    static void RequestServerAuthCode(Callback<void(const std::string& code)> onFinished);
};
