#pragma once

/// The battle with which a new player begins, fought with a lent team.
namespace OpeningBattle {

enum class Moment { beforeServerLogin, afterServerLogin };

/// It hasn't been fought on this device.
bool IsAhead();
/// One that began before the login to the game server was cut off.
bool WasInterrupted();
/// For a player who is being made: each login leads to the battle until the player has left it.
void Promise();
bool IsPromised();
void Start(Moment moment);

} // namespace OpeningBattle
