#include "game/battle/session/rules/MineController.h"

#include "game/battle/combat/attributes/CharacterAttribute.h"

DESCRIBE(MineController, ("private"), conversionRate)

void MineController::Init(const CharCreateData& data, int rate) {
    conversionRate = rate;
    CharAttr()->Init(data, this);
}

Ref<CharacterAttribute> MineController::CharAttr() { return object().getOrAdd<CharacterAttribute>(); }
