#include "game/battle/characters/animation/attachments/FlyItemArea.h"

DESCRIBE(FlyItemArea, radius)
