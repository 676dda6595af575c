#include "game/battle/session/PauseController.h"
#include "game/fx/cameras/ShakeController.h"
#include "game/fx/cameras/ShakeGameObject.h"
#include "tests/support/BareStage.h"

namespace {

class Shakes : public BareStage {
protected:
    static constexpr Vec3 place{1, 2, 3};

    Ref<ShakeGameObject> hit() {
        eye().setRotation({});
        const Ref<ShakeGameObject> shaker = thing->add<ShakeGameObject>();
        frames(6);
        shaker->ShakeObject(false, true, ShakeGameObject::xyzShakeMode::X, 0, 0);
        return shaker;
    }

    const Ref<SceneObject> thing = spawn("Thing at=1,2,3");
};

} // namespace

TEST_F(Shakes, AnEndlessOneStaysAboutItsPlaceUntilItIsStopped) {
    const Ref<ShakeController> shaker = thing->add<ShakeController>();
    shaker->DoShakeLoop(0, 0, 0, 0.1f, 0.01f);
    frames(92);
    EXPECT_THAT(thing->position(), IsNear(place + Vec3{0.0378f, 0, 0}));
    shaker->StopShake();
    frame();
    EXPECT_EQ(thing->position(), place);

    shaker->DoShakeLoop(6, 0, 0.2f, 0.1f, 0.01f);
    runFor(3);
    EXPECT_EQ(thing->position(), place);
}

TEST_F(Shakes, AHitSwingsEverLessAndEndsWhereItBegan) {
    const Ref<ShakeGameObject> shaker = hit();
    frames(2);
    for (const float swing : {0.175f, -0.15f, 0.125f, -0.1f}) {
        frames(2);
        EXPECT_THAT(shaker->m_vOffset, IsNear(Vec3::right * swing));
    }
    PauseController::Instance()->SetUIPause(true);
    frames(60);
    EXPECT_EQ(shaker->m_vOffset, Vec3());
    EXPECT_TRUE(shaker->IsShaking());

    PauseController::Instance()->SetUIPause(false);
    frames(20);
    EXPECT_FALSE(shaker->IsShaking());
    EXPECT_EQ(thing->position(), place);
}

TEST_F(Shakes, WhatMovesOnItsOwnIsNotPutBack) {
    hit();
    frames(5);
    thing->setPosition({7, 0, 0});
    frames(30);
    EXPECT_EQ(thing->position(), (Vec3{7, 0, 0}));
    thing->setPosition({9, 0, 0});
    frames(2);
    EXPECT_EQ(thing->position(), (Vec3{9, 0, 0}));
}
