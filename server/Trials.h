#pragma once
#include "server/Call.h"

// Where battles meet the endless dungeon, the expedition and the world boss.
namespace server {

/// Refuses unless the level is that of the floor on which the player stands.
void enterEndlessFloor(Call& call, int levelId);
void clearEndlessFloor(Call& call);

/// Refuses unless the level is the expedition's present stage and its team is rested, and sends that team to rest.
/// Answers what the reply gains: where the team has fallen before, if it has.
ValueMap enterExpeditionStage(Call& call, int levelId);
/// Its stages are played again after each reset, and keep no record.
void clearExpeditionStage(Call& call, int levelId);
/// Keeps what the report of a lost battle says of the mercenary and the place.
void leaveExpeditionStage(Call& call);

/// A battle against it has been entered and not reported, and its round still goes on.
bool isFightingWorldBoss(Call& call);

} // namespace server
