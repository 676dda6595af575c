#include "engine/render/Camera.h"
#include "engine/widgets/Widgets.h"
#include "engine/widgets/controls/Joystick.h"
#include "game/assets/ReadAssetFile.h"
#include "game/battle/hud/controls/TouchJoystickAdapter.h"
#include "game/battle/session/Scene3D.h"

Ref<Joystick> Scene3D::_touchJoystick() const {
    if (JoystickAdapter && JoystickAdapter->JoystickControl) return JoystickAdapter->JoystickControl;
    const Ref<SceneObject> holder = World::find("TouchJoystick", Search::includeInactive);
    return holder ? holder->get<Joystick>() : nullptr;
}

void Scene3D::CreateJoystick() {
    if (const auto source = ReadAssetFile::Load<SceneObject>("UILocal/Prefabs/HUD_TouchJoystick")) {
        JoystickAdapter = instantiate(source, &Camera2D()->object())->get<TouchJoystickAdapter>();
        JoystickAdapter->JoystickControl = _touchJoystick();
    }
    if (!JoystickAdapter) return;
    JoystickAdapter->SetupJoystick();
    JoystickAdapter->SetJoystickAlpha(1);
}

void Scene3D::EnableJoystick(bool enable) {
    const Ref<Joystick> stick = _touchJoystick();
    if (!stick) return;
    stick->object().setActive(enable);
    if (!JoystickAdapter) return;
    JoystickAdapter->JoystickSprite->setColor(enable ? Color::white : Color::gray);
    JoystickAdapter->SetEnable(enable);
}

void Scene3D::ResizeTouchJoystick(float factor) {
    if (const Ref<Joystick> stick = _touchJoystick()) stick->zoneRadius *= factor;
}
