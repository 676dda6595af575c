#include "game/battle/combat/projectiles/EngageFlyItemAttack.h"

#include "engine/animation/AnimationClip.h"

DESCRIBE(EngageFlyItemAttack, OnEventAttackPoint, ("private"), AttackPoint)

void EngageFlyItemAttack::OnEventAttackPoint(const ClipEvent& event) {
    if (AttackPoint) AttackPoint(event);
}
