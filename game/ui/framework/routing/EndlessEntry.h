#pragma once
#include "game/foundation/Engine.h"

/// Asks the server whether the endless dungeon can be entered. Runs `onOpen` if so, and otherwise tells the player.
void AskForEndlessDungeon(const Action& onOpen);
