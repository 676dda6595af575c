#pragma once
#include "game/model/player/PlayerTopic.h"

/// How far the player has come in the expedition and in the endless dungeon.
class PlayerTrials : public PlayerTopic<PlayerTrials> {
public:
    int ExpeditionRecord = 0; ///< stages cleared since the last reset
    int endlessLevel = 0;
    int bestendlesslevel = 0;
    int endlessoldLevel = 0; ///< the floor last presented
};
