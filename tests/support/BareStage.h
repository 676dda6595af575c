#pragma once
#include "game/battle/characters/actors/ICtrlManager.h"
#include "tests/support/BareScene.h"
#include "tests/support/GameTest.h"

/// An actor that only stands where it is put.
class StillActor : public IController {
public:
    bool InterAct(InterActiveInfo&) override { return false; }
};

/// A `BareScene` with the battle's camera, and an invisible hero at the origin whom the camera doesn't follow yet.
class BareStage : public GameTest {
protected:
    BareStage() {
        scene = spawn("Control tag=main_control")->add<BareScene>();
        scene->iCtrlManager = make<ICtrlManager>(*scene);
        scene->hero = hero->add<StillActor>();
        scene->camera = instantiate("Fight/Main Camera")->get<Camera>();
    }

    SceneObject& eye() const { return scene->camera->object(); }

    const Ref<SceneObject> hero = SceneObject::create("Hero");
    Ref<BareScene> scene;
};
