#include "game/fx/effects/scripts/rat_control.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/physics/Colliders.h"

DESCRIBE(rat_control, range, runspeed_min, runspeed_max, ("private"), chance, goal, Decide)

void rat_control::whenStarted() {
    chance = Random(instanceId());
    Decide();
}

void rat_control::Decide() {
    constexpr int choices = 5, eating = 4;
    if (chance.range(0, choices) == eating) {
        const Ref<ClipState> meal = Loop("eat");
        callAfter("Decide", meal ? meal->lengthSeconds() : 0);
    } else {
        goal = DrawSpot();
        Loop("run");
    }
}

Ref<ClipState> rat_control::Loop(std::string_view clip) const {
    const Ref<ClipPlayer> player = object().get<ClipPlayer>();
    const Ref<ClipState> state = player ? player->play(clip) : nullptr;
    if (state) {
        state->wrap = Wrap::loop;
        state->speed = 1;
    }
    return state;
}

Vec3 rat_control::DrawSpot() {
    const Ref<BoxCollider> box = range ? range->get<BoxCollider>() : nullptr;
    const Vec3 middle = (range ? *range : object()).position(), reach = box ? box->size / 2 : Vec3();
    return {middle.x + chance.range(-reach.x, reach.x), 0, middle.z + chance.range(-reach.z, reach.z)};
}

void rat_control::update() {
    if (!goal) return;
    const float step = chance.range(runspeed_min, runspeed_max) * Clocks::scaled.delta();
    const Vec3 next = moveToward(object().position(), *goal, step);
    object().setPosition(next);
    if (next != *goal) return object().lookAt(*goal);
    goal.reset();
    Decide();
}
