#pragma once
#include "game/battle/characters/controller/CharController.h"

namespace engine {
class BoxCollider;
}

class DungeonRoomObjectData;
class TrapInterface;

/// A trap or a tower.
// Unfinished: all but its entrance.
class TrapController : public CharController {
public:
    enum class EAttackMode { None, Auto, Trigger };

    ~TrapController() override;

    /// The object's first box that is a trigger.
    static Ref<BoxCollider> GetTriggerBox(const SceneObject& object);
    void ToggleAttackRange(bool shown);
    void PlayTowerPop();
    void SetData(const Ref<TrapInterface>& settings, const Ref<DungeonRoomObjectData>& record);
    void BindHUD();
    void SetBuilding();
    bool DoAttack() override;
    bool DoSkill(int skillNum) override;
    bool DoDodge() override;
    int GetAttackLoop() const override;
    void OnEventNextMotion_(BscFrameData& event) override;

    /// Whom a tower's aim line points at.
    Ref<CharController> TowerCurrentTarget;
    /// In the world.
    Bounds triggerBox;
    /// A tower's place in its camp's order of defence.
    int canBeAttackIndex = 0;
};
