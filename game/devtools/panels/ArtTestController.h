#pragma once
#include "game/battle/characters/controller/CharController.h"

class TouchJoystickAdapter;

/// A character that only walks where the battle's stick points, for looking at a model and its gait. It doesn't fight.
class ArtTestController : public CharController {
public:
    /// In a battle: one with that hero's model, beside the player's.
    static Ref<ArtTestController> Create(int heroID);

    void Init_() override;

    bool DoAttack() override { return false; }
    bool DoSkill(int) override { return false; }
    bool DoDodge() override { return false; }
    bool DoRevive() override { return false; }
    int GetAttackLoop() const override { return 0; }
    void OnEventNextMotion_(BscFrameData&) override {}

private:
    static const Type description;

    void update() override;
    void UpdateControlMovement();

    Ref<TouchJoystickAdapter> _pJoystick;
};
