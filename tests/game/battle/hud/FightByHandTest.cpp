// One level, won from its first room to its last door with each kind of device.
#include "engine/input/Devices.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "game/battle/characters/hero/PCController.h"
#include "game/battle/hud/controls/HUDButton.h"
#include "tests/support/BattleTest.h"

#include <SDL2/SDL.h>

namespace {

class FightByHandTest : public BattleTest {
protected:
    /// Walks up to the nearest monster and strikes it; when there is none, to the door. `act` gets the push of the
    /// stick, and whether the attack is held.
    template<class F> void win(F act) {
        enter();
        const auto step = [&] {
            if (!ZephMainController::Instance()) return true;
            if (isShown("FinalDialog")) {
                act(Vec2(), false);
                tap("FinalDialog/YesBtn");
                return false;
            }
            const Vec3 here = battle().MainPC()->Position();
            std::optional<Vec3> foe;
            for (const Ref<CharController>& monster : battle().MonstersStillAlive())
                if (!foe || distance(here, monster->Position()) < distance(here, *foe)) foe = monster->Position();
            const bool isInReach = foe && distance(here, *foe) < 2;
            act(isInReach ? Vec2() : pushToward(foe.value_or(battle().nextExitPos()) - here), isInReach);
            frames(2);
            return false;
        };
        await("The battle's end", step, 240);
        awaitScene("BattleReward");
    }

private:
    static Vec2 pushToward(Vec3 way) {
        const Vec3 right = battle().CameraMain->object().right();
        return Vec2{way.x * right.x + way.z * right.z, way.z * right.x - way.x * right.z}.normalized();
    }
};

TEST_F(FightByHandTest, TwoFingers) {
    std::array<bool, 2> isDown{};
    const auto finger = [&](int id, bool down, std::string_view widget, Vec2 offset) {
        const Ref<SceneObject> target = World::find(widget, Search::includeInactive);
        const Ref<TouchArea> area = target->get<TouchArea>();
        down &= area->isTouchable();
        const bool wasDown = std::exchange(isDown[id], down);
        using enum Touch::Phase;
        if (down || wasDown)
            Input::postTouch(id, !down ? ended : wasDown ? moved : began, area->screenCenter() + offset);
    };
    win([&](Vec2 push, bool attacks) {
        finger(0, push != Vec2(), "JoystickSpriteBG", push * 90);
        finger(1, attacks, "Btn1_NormalAttack", {});
    });
}

TEST_F(FightByHandTest, TheKeyboard) {
    const auto hold = [](Key key, bool down) { down ? Input::postKeyDown(key) : Input::postKeyUp(key); };
    win([&](Vec2 push, bool attacks) {
        constexpr float diagonal = 0.38f;
        hold(Key::w, push.y > diagonal);
        hold(Key::s, push.y < -diagonal);
        hold(Key::d, push.x > diagonal);
        hold(Key::a, push.x < -diagonal);
        hold(Key::j, attacks);
    });
}

TEST_F(FightByHandTest, AController) {
    SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1");
    ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER), 0);
    SDL_Joystick* pad = SDL_JoystickOpen(SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, 6, 15, 0));
    win([&](Vec2 push, bool attacks) {
        SDL_JoystickSetVirtualAxis(pad, SDL_CONTROLLER_AXIS_LEFTX, static_cast<Sint16>(push.x * 32000));
        SDL_JoystickSetVirtualAxis(pad, SDL_CONTROLLER_AXIS_LEFTY, static_cast<Sint16>(push.y * -32000));
        SDL_JoystickSetVirtualButton(pad, SDL_CONTROLLER_BUTTON_A, attacks);
        pollDevices();
    });
    SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER);
}

} // namespace
