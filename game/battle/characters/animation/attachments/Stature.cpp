#include "game/battle/characters/animation/attachments/Stature.h"

DESCRIBE(Stature, Reference, scale)
