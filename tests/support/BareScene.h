#pragma once
#include "engine/render/Camera.h"
#include "game/battle/characters/actors/IController.h"
#include "game/battle/session/Scene3D.h"

/// A 3D scene that does nothing by itself: the test sets what it should answer.
class BareScene : public Scene3D {
public:
    Game::BattleType eBattleType() const override { return type; }
    Ref<IController> MainPC_ICtrl() const override { return hero; }
    Ref<SceneObject> CreateMainPC() override { return hero ? &hero->object() : nullptr; }
    Ref<Camera> Camera3D() const override { return camera; }
    Ref<Camera> Camera2D() const override { return interfaceCamera; }
    void SetGridSystem() override {}

    Game::BattleType type = Game::BattleType::None;
    Ref<IController> hero;
    Ref<Camera> camera, interfaceCamera;
};
