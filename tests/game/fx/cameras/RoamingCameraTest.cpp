#include "game/fx/cameras/RoamingCamera.h"

#include "engine/input/Input.h"
#include "game/fx/cameras/SmoothFollow.h"
#include "tests/support/BareStage.h"

namespace {

class Roaming : public BareStage {
protected:
    static constexpr Vec3 start{0, 10, -10};

    Roaming() {
        eye().setLocalPose(start, Quat::fromEuler({45, 0, 0}));
        roamer->Set(-200, 200, 200, -200);
        frame();
    }

    void touch(Touch::Phase phase, Vec2 move = {}) {
        Input::postTouch(0, phase, finger += move);
        frame();
    }
    void drag(Vec2 move, int steps) {
        for (int i = 0; i < steps; ++i) touch(Touch::Phase::moved, move);
    }
    Vec3 travelled() const { return eye().position() - start; }

    const Ref<RoamingCamera> roamer = eye().add<RoamingCamera>();
    Vec2 finger{600, 300};
};

} // namespace

TEST_F(Roaming, TheMapFollowsTheFingerWithinItsBounds) {
    touch(Touch::Phase::began);
    drag({-30, 0}, 5);
    EXPECT_THAT(travelled(), IsNear(Vec3{2, 0, 0}));
    EXPECT_THAT(scene->MainCameraCtrl->GetCameraTargetTrans()->position(), IsNear(Vec3{2, 0, 0}));

    roamer->MaxX = 2.1f;
    drag({-3, -4}, 5);
    EXPECT_THAT(travelled(), IsNear(Vec3{2, 0, 1.6f}));
    drag({0, 5}, 2);
    EXPECT_THAT(travelled(), IsNear(Vec3{2, 0, 1.52f})) << "A sharp turn goes straight on for a frame.";
}

TEST_F(Roaming, OnlyAQuickReleaseSlidesAndALongOneFarther) {
    const struct {
        int steps;
        float releasePixels, slide;
    } cases[] = {{2, 0, 0}, {2, -60, 4}, {10, -60, 8}};
    for (const auto& [steps, releasePixels, slide] : cases) {
        finger = {600, 300};
        touch(Touch::Phase::began);
        drag({-20, 0}, steps);
        const float released = travelled().x;
        touch(Touch::Phase::ended, {releasePixels, 0});
        runFor(1);
        EXPECT_NEAR(travelled().x - released, slide, 0.35f);
    }
}

TEST_F(Roaming, ADragThatTurnsBackDoesNotSlideWhicheverWayTheCameraLooks) {
    for (const float yaw : {0.f, 45.f})
        for (const Vec2 way : {Vec2{-20, 0}, Vec2{0, 20}}) {
            eye().setEuler({45, yaw, 0});
            finger = {600, 300};
            touch(Touch::Phase::began);
            drag(way, 6);
            drag(way * -1, 2);
            const Vec3 released = travelled();
            touch(Touch::Phase::ended, way * -3);
            runFor(1);
            EXPECT_THAT(travelled(), IsNear(released)) << yaw;
        }
}

TEST_F(Roaming, GlidesToAHeroAndFollowsThemUntilTheNextDrag) {
    const Ref<SceneObject> ally = spawn("Ally at=0,0,100");
    roamer->MoveTo(ally);
    frames(59);
    EXPECT_THAT(travelled(), IsNear(Vec3{0, 0, 70}));
    frames(30);
    ally->setPosition({5, 0, 100});
    frame();
    EXPECT_THAT(travelled(), IsNear(ally->position()));

    touch(Touch::Phase::began);
    drag({0, -9}, 1);
    ally->setPosition({});
    frame();
    EXPECT_THAT(travelled(), IsNear(Vec3{5, 0, 100.4f}));
}

TEST_F(Roaming, ATouchEndsAGlideAndAShortOneIsNotMade) {
    roamer->MoveTo(Vec3{2, 0, 0});
    frames(5);
    EXPECT_EQ(travelled(), Vec3());
    roamer->MoveTo(Vec3{10, 0, 0});
    frames(4);
    touch(Touch::Phase::began);
    frames(30);
    EXPECT_THAT(travelled(), IsNear(Vec3{3, 0, 0}));
}

TEST_F(Roaming, EachDeathBeginsWhereThePlayersHeroLies) {
    scene->MainCameraCtrl->SetTarget(hero);
    scene->MainCameraCtrl->setEnabled(false);
    const Ref<SceneObject> ally = spawn("Ally at=0,0,100");
    for (const int framesWithTheAlly : {30, 120}) {
        roamer->MoveTo(ally);
        frames(framesWithTheAlly);
        EXPECT_GT(travelled().z, 20);

        roamer->setEnabled(false);
        frame();
        roamer->setEnabled(true);
        frames(5);
        EXPECT_THAT(travelled(), IsNear(Vec3())) << framesWithTheAlly;
    }
}
