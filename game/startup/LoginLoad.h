#pragma once
#include "game/foundation/Engine.h"

/// Fills the player model after the login to the game server.
namespace LoginLoad {

/// Forgets the account that is loaded, and sends every loader at once; a load that still runs is dropped. When one
/// fails, the player can try again or log out. `onFinished` runs once the account is complete and has a name.
void Start(const Action& onFinished);

} // namespace LoginLoad
