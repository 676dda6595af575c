#pragma once
#include "game/battle/characters/animation/AnimationID.h"
#include "game/foundation/Engine.h"

class IController;
class NetworkRemoteCharacter;

/// How ruined a tower looks. The setting "ARAMTowerHitPoint" lists the states as percentages of hit points, from the
/// highest down; a tower is in the lowest that isn't below what it has left.
class BuildingState : public Object {
public:
    /// The states that have motions.
    static constexpr int whole = 100, damaged = 50, ruined = 0;
    /// What a check answers with.
    enum Change { none, becameDamaged, becameRuined };

    /// The hit points are the tower's, or on the other device its mirror's.
    BuildingState(const Ref<IController>& building, const Ref<NetworkRemoteCharacter>& mirror);

    /// Call it after each hit.
    Change StateCheck();
    Change stateCheck(float max, float current);
    std::optional<AnimationID> IdleMotion() const;

    int currentState = whole;

private:
    static const Type description;

    Ref<IController> buildingCtrl;
    Ref<NetworkRemoteCharacter> networkremoteCharacter;
    List<int> eachState;
};
