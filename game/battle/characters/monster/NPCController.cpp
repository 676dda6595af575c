#include "game/battle/characters/monster/NPCController.h"

DESCRIBE(NPCController)
