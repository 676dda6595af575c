/*
 * Plays a sign-in service on top of `StandIns`. A success stores a lasting user id and the
 * player's agreement in `Preferences`, and keeps a new token in memory only. Signing out removes
 * token and agreement but not the user id, so the next sign-in finds the same user.
 */
#include "engine/device/SignInService.h"

#include "engine/assets/Preferences.h"

namespace engine {

std::string SignInService::userId() const { return isSignedIn() ? Preferences::text(keyOf("user")) : ""; }

void SignInService::signIn(Answer answer) { request(true, std::move(answer)); }

void SignInService::signInSilently(Answer answer) { request(Preferences::has(keyOf("agreed")), std::move(answer)); }

void SignInService::signOut() {
    ++signOuts;
    currentToken.clear();
    Preferences::remove(keyOf("agreed"));
}

void SignInService::request(bool maySucceed, Answer answer) {
    // Remembers the number of sign-outs at the time of the request. If it was 0 and is 1 when the
    // answer comes, a success turns into a failure, so a late answer can't undo the sign-out.
    const auto finish = [this, maySucceed, answer, signOutsBefore = signOuts](ServiceOutcome outcome) {
        if (!maySucceed || signOuts != signOutsBefore) outcome = ServiceOutcome::failure;
        if (outcome == ServiceOutcome::success) {
            if (!Preferences::has(keyOf("user"))) Preferences::setText(keyOf("user"), StandIns::newToken());
            Preferences::setInteger(keyOf("agreed"), 1);
            Preferences::save();
            currentToken = StandIns::newToken();
        }
        answer.callIfSet(outcome);
    };
    StandIns::request(PhoneService::signIn, {nullptr, finish});
}

} // namespace engine
