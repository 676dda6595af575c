#include "game/battle/hud/controls/TouchJoystickAdapter.h"

#include "engine/widgets/Widgets.h"
#include "engine/widgets/controls/Joystick.h"

DESCRIBE(TouchJoystickAdapter, JoystickSprite, JoystickSpriteBG, ("private"), JoystickControl, enable, joystickValue,
         Moving, joystickStartAlpha, joystickStartBGAlpha)

void TouchJoystickAdapter::whenCreated() {
    if (const Ref<SceneObject> holder = JoystickControl ? nullptr : World::find("TouchJoystick"))
        JoystickControl = holder->get<Joystick>();
}

void TouchJoystickAdapter::Listen() {
    if (!JoystickControl || !isRunning()) return;
    JoystickControl->onMove.addOnce({this, &TouchJoystickAdapter::OnMove});
    JoystickControl->onMoveEnd.addOnce({this, &TouchJoystickAdapter::OnMoveEnd});
}

// It won't hear the end of a move that is under way, and the hero must not walk on for ever.
void TouchJoystickAdapter::whenDisabled() {
    ResetMove();
    if (!JoystickControl) return;
    JoystickControl->onMove -= {this, &TouchJoystickAdapter::OnMove};
    JoystickControl->onMoveEnd -= {this, &TouchJoystickAdapter::OnMoveEnd};
}

void TouchJoystickAdapter::OnMove(Vec2 value) {
    joystickValue = value;
    Moving = true;
}

void TouchJoystickAdapter::OnMoveEnd(Vec2 value) {
    joystickValue = value;
    Moving = false;
}

void TouchJoystickAdapter::SetupJoystick() {
    if (!JoystickControl || !JoystickSprite || !JoystickSpriteBG) return;
    constexpr float zoneShare = 0.55f;
    JoystickControl->area = JoystickSpriteBG;
    JoystickControl->thumb = JoystickSprite;
    JoystickControl->zoneRadius = zoneShare * JoystickSpriteBG->width();
    joystickStartAlpha = JoystickSprite->alpha();
    joystickStartBGAlpha = JoystickSpriteBG->alpha();
    Listen();
}

void TouchJoystickAdapter::SetEnable(bool yes) {
    enable = yes;
    if (!yes) ResetMove();
}

void TouchJoystickAdapter::ResetMove() { OnMoveEnd({}); }

void TouchJoystickAdapter::SetJoystickAlpha(float alpha) {
    if (!JoystickSprite || !JoystickSpriteBG) return;
    JoystickSprite->setAlpha(joystickStartAlpha * alpha);
    JoystickSpriteBG->setAlpha(joystickStartBGAlpha * alpha);
}
