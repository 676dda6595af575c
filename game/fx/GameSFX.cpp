#include "game/fx/GameSFX.h"

DESCRIBE(GameSFX)
