#pragma once
#include "engine/device/StandIns.h"

namespace engine {

/// An outside service that knows who the player is. The desktop's stand-in has one user for each service and data
/// folder, and hands out a new token at every sign-in.
class SignInService {
public:
    using Answer = Callback<void(ServiceOutcome)>;

    /// It must outlive its requests.
    explicit SignInService(std::string name) : name(std::move(name)) {}

    bool isSignedIn() const noexcept { return !currentToken.empty(); }
    /// Both are empty while nobody is signed in.
    std::string userId() const;
    const std::string& token() const noexcept { return currentToken; }

    /// With the service's own screen.
    void signIn(Answer answer);
    /// Shows nothing, so it fails unless the player has signed in on this device before and not signed out.
    void signInSilently(Answer answer);
    /// Also makes the sign-ins fail that are under way.
    void signOut();

private:
    void request(bool maySucceed, Answer answer);
    std::string keyOf(std::string_view what) const { return concat("SignIn.", name, ".", what); }

    const std::string name;
    std::string currentToken;
    int signOuts = 0;
};

} // namespace engine
