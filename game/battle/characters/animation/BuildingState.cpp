#include "game/battle/characters/animation/BuildingState.h"

#include "game/battle/characters/actors/IController.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/data/CommonData.h"
#include "game/netplay/NetworkRemoteCharacter.h"

DESCRIBE(BuildingState, ("private"), currentState, buildingCtrl, networkremoteCharacter, eachState)

BuildingState::BuildingState(const Ref<IController>& building, const Ref<NetworkRemoteCharacter>& mirror)
    : buildingCtrl(building), networkremoteCharacter(mirror),
      eachState(TheTables().GetSettingList("ARAMTowerHitPoint")) {
    if (eachState.empty()) eachState = {whole, damaged, ruined};
    currentState = eachState.front();
}

BuildingState::Change BuildingState::StateCheck() {
    if (const Ref<CharacterAttribute> attributes = buildingCtrl ? buildingCtrl->CharAttr() : nullptr)
        return stateCheck(attributes->MaxHP(), attributes->HP());
    return networkremoteCharacter ? stateCheck(networkremoteCharacter->MaxHP, networkremoteCharacter->HP()) : none;
}

BuildingState::Change BuildingState::stateCheck(float max, float current) {
    if (max <= 0) return none;
    // A tower with anything left is no ruin.
    const int percent = current > 0 ? std::max(truncateToInt(current / max * 100), 1) : 0;
    const int before = currentState;
    if (percent >= eachState.back())
        for (const int state : eachState)
            if (state >= percent) currentState = state;
    if (currentState == before) return none;
    return currentState == damaged ? becameDamaged : currentState == ruined ? becameRuined : none;
}

std::optional<AnimationID> BuildingState::IdleMotion() const {
    switch (currentState) {
    case whole: return AnimationID::WAIT;
    case damaged: return AnimationID::MOVE;
    case ruined: return AnimationID::DEAD_WAIT;
    default: return {};
    }
}
