#include "game/battle/hud/HUDMovieScreen.h"

#include "engine/widgets/Widgets.h"
#include "engine/widgets/layout/Anchor.h"

DESCRIBE(HUDMovieScreen, duration, height, top, bottom, ("private"), direction, slideSeconds, whenSlid)

void HUDMovieScreen::BeginSlide(int newDirection, const Action& done) {
    direction = newDirection;
    slideSeconds = direction > 0 ? 0 : duration;
    std::exchange(whenSlid, done).callIfSet();
}

void HUDMovieScreen::update() {
    if (direction == 0) return;
    slideSeconds += static_cast<float>(direction) * Clocks::unscaled.delta();
    UpdateMovieScreen(slideSeconds);
    if (direction > 0 ? slideSeconds < duration : slideSeconds > 0) return;
    direction = 0;
    std::exchange(whenSlid, {}).callIfSet();
}

void HUDMovieScreen::UpdateMovieScreen(float seconds) {
    const float left = std::max(duration - seconds, 0.f);
    const float shown = std::trunc(static_cast<float>(height) * clamp01(duration - left * left));
    const Ref<EdgeAnchors> upper = top->object().get<EdgeAnchors>(), lower = bottom->object().get<EdgeAnchors>();
    upper->bottom = -shown;
    lower->top = shown;
    upper->apply();
    lower->apply();
}
