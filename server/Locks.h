#pragma once
#include "server/Call.h"

namespace server {

/// Whether the player has the level and the stage that the feature's row in "system_open_level" asks for. A feature
/// without a row is open.
bool isFeatureOpen(Call& call, std::string_view feature);
/// Refuses unless it is.
void requireOpen(Call& call, std::string_view feature);

/// Whether a feature switch is on for everybody; the number 0 is always on. Only what gets in a player's way is off,
/// unless the order "switch" has said otherwise.
bool isSwitchedOn(const Call& call, int id);

} // namespace server
