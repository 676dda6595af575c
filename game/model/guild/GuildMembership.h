#pragma once
#include "game/foundation/Completion.h"
#include "game/foundation/time/TimeSpan.h"

/// Getting into a guild and out of it. `done` runs only when that has happened; the player is told of a refusal.
namespace GuildMembership {

void Create(const std::string& name, const std::string& icon, const Completion& done);
/// The guild's number is sent as it is given. `onApplied` runs when the guild has only taken an application.
void Join(const Value& guild, const Action& onApplied, const Completion& done);
void Leave(const Completion& done);
void Disband(const Completion& done);

/// Says how long it is until the player may join.
void ShowWaitTime(TimeSpan wait);

} // namespace GuildMembership
