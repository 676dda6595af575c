#include "game/battle/contents/traps/TrapInterface.h"

#include "game/battle/dungeon/placements/DungeonTrap.h"

namespace {

/// Templates set the settings as fields of the component.
template<class T> constexpr T TrapInterface::* Own(T TrapSettings::* setting) { return setting; }

} // namespace

DESCRIBE_ENUM(TrapController::EAttackMode, None, Auto, Trigger)
DESCRIBE(TrapInterface, ("canBeAttackIndex", Own(&Self::canBeAttackIndex)), ("roadNumber", Own(&Self::roadNumber)),
         ("canBeAttack", Own(&Self::canBeAttack)), ("monsterID", Own(&Self::monsterID)), ("camp", Own(&Self::camp)),
         ("eAttackMode", Own(&Self::eAttackMode)), ("delayTime", Own(&Self::delayTime)),
         ("perTime", Own(&Self::perTime)), ("atkCount", Own(&Self::atkCount)))

void TrapInterface::SetData(const Ref<DungeonTrap>& placement) {
    static_cast<TrapSettings&>(*this) = *placement;
    placement->destroy();
}
