#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

namespace engine {
class Joystick;
}

/// The stick as the battle and the town read it. The scene has the `Joystick`, on an object named "TouchJoystick"; this
/// lies on the stick's picture, gives it to that joystick and remembers what it has last said.
class TouchJoystickAdapter : public Component {
public:
    bool getMoving() const { return Moving; }
    Vec2 GetMove() const { return joystickValue; }
    /// It is pushed less than 0.4 of the way.
    bool littleAmount() const { return Moving && joystickValue.lengthSquared() < 0.16f; }

    /// Call it when `JoystickControl` has been set.
    void SetupJoystick();
    void SetEnable(bool yes);
    void ResetMove();
    /// A share of the opacity that the template gives the sprites.
    void SetJoystickAlpha(float alpha);

    Ref<Joystick> JoystickControl;
    /// The knob and its ring.
    Ref<Sprite> JoystickSprite, JoystickSpriteBG;
    bool enable = true;

private:
    static const Type description;

    void whenCreated() override;
    void whenEnabled() override { Listen(); }
    void whenDisabled() override;
    void Listen();
    void OnMove(Vec2 value);
    void OnMoveEnd(Vec2 value);

    Vec2 joystickValue;
    bool Moving = false;
    float joystickStartAlpha = 1, joystickStartBGAlpha = 1;
};
