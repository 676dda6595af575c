#include "game/platform/PlayGamesManager.h"

#include "engine/device/SignInService.h"

namespace {

SignInService playGames("PlayGames");

SignInService::Answer TellingSuccess(Callback<void(bool)> callback) {
    return {nullptr, [callback](ServiceOutcome outcome) { callback.callIfSet(outcome == ServiceOutcome::success); }};
}

} // namespace

bool PlayGamesManager::IsSignedIn() { return playGames.isSignedIn(); }

std::string PlayGamesManager::UserId() { return playGames.userId(); }

std::string PlayGamesManager::ServerAuthCode() { return playGames.token(); }

void PlayGamesManager::SignIn(Callback<void(bool)> onFinished) { playGames.signIn(TellingSuccess(onFinished)); }

void PlayGamesManager::SignInSilently(Callback<void(bool)> onFinished) {
    playGames.signInSilently(TellingSuccess(onFinished));
}

void PlayGamesManager::SignOut() { playGames.signOut(); }

void PlayGamesManager::RequestServerAuthCode(Callback<void(const std::string&)> onFinished) {
    SignInSilently({nullptr, [onFinished](bool success) { onFinished.callIfSet(success ? ServerAuthCode() : ""); }});
}
