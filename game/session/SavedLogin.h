#pragma once
#include "game/foundation/Engine.h"

/// How an account proves who it is.
enum class LoginKind {
    None = -1,
    Guest = 1,
    Google = 4,
    Google_Server = 5, ///< with a server auth code
    Facebook = 6,
    Google_Server_iOS = 8,
    Account = 10,       ///< the portal's own user name and password
    GameServer = 10000, ///< with the one-time code of the server selection
};

/// What a login sends. Never log it.
struct Credentials {
    LoginKind kind = LoginKind::None;
    std::string username = {};
    std::string password = {};

    friend bool operator==(const Credentials&, const Credentials&) = default;
};

/// The login with which the next start goes in by itself. Its password lies in the secret store and nowhere else.
class SavedLogin {
public:
    /// Of the kind `None` when there is none, and for an account whose password the device couldn't keep.
    static Credentials Read();
    /// Fails when the device has no secret store for the password, which then lasts until the game ends.
    static Result<> Write(const Credentials& login);
    static void Forget();

    // A guest is given a name and a password too, but never sees them. These are about one that the player has typed.

    /// The name last typed on this device, which the form offers again; it outlasts `Forget`.
    static std::string TypedName();
    static void SetTypedName(std::string_view name);
    /// The saved login is that account's, so its player can come back to it, with or without a kept password.
    static bool IsTypedAccount();
};
