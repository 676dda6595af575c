#pragma once
#include "game/foundation/time/DateTime.h"

class MainPlayer;

/// What the client keeps of the account between logins, for `AccountCheck`: an `Add` for each topic and each manager.
/// One that keeps nothing says there why. Without an `Add`, a new one doesn't compile.
namespace AccountParts {

void AddTopics(MainPlayer& player, ValueMap& state);
void AddManagers(MainPlayer& player, ValueMap& state);

/// The seconds until then, 0 once that time has come. Put them under a name that begins with "wait": there a small
/// difference is none.
int Wait(DateTime utcEnd);

} // namespace AccountParts
