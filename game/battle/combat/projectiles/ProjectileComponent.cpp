#include "game/battle/combat/projectiles/ProjectileComponent.h"

DESCRIBE(ProjectileComponent, _pCenterTransform, AniName, ("private"), TGP, bDestroy, ShowAtkRange)
