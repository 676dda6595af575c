#include "game/battle/dungeon/placements/DungeonTrap.h"

#include "engine/physics/Colliders.h"
#include "game/battle/dungeon/data/DungeonEditor.h"
#include "game/battle/dungeon/data/DungeonRoomObjectData.h"
#include "game/battle/dungeon/data/Entries.h"

DESCRIBE(DungeonTrap)

void DungeonTrap::InputData(const ValueMap& entry) {
    using Key = DungeonTrapDataKey;
    using namespace Entries;
    DungeonObject::InputData(entry);
    ReadOptional(entry, Key::CanBeAttackaIndex, canBeAttackIndex);
    ReadOptional(entry, Key::RoadNumber, roadNumber);
    ReadOptional(entry, Key::CanBeAttacka, canBeAttack);
    ReadOptional(entry, Key::MonsterID, monsterID);
    if (entry.contains(Key::Camp)) camp = static_cast<CampType>(Choice(entry, Key::Camp, campNames));
    if (entry.contains(Key::AttackMode))
        eAttackMode =
            static_cast<TrapController::EAttackMode>(Choice(entry, Key::AttackMode, {"None", "Auto", "Trigger"}));
    ReadOptional(entry, Key::DelayTime, delayTime);
    ReadOptional(entry, Key::atkCount, atkCount);
    ReadOptional(entry, Key::PerTime, perTime);

    const Ref<BoxCollider> trigger = TrapController::GetTriggerBox(object());
    if (!trigger) return;
    if (entry.contains(Key::BoxColliderCenter))
        trigger->center = DungeonEditor::LoadVector3Data(Key::BoxColliderCenter, entry);
    if (entry.contains(Key::BoxColliderSize))
        trigger->size = DungeonEditor::LoadVector3Data(Key::BoxColliderSize, entry);
}
