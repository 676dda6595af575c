#include "game/battle/characters/NPCController.h"

DESCRIBE(NPCController)
