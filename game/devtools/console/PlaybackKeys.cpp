#include "game/devtools/console/PlaybackKeys.h"

#include "engine/devgui/DevGui.h"
#include "game/devtools/console/CommandLine.h"
#include "game/foundation/CDaemon.h"

void PlaybackKeys::Update(float fps) {
    constexpr double shownSeconds = 2;
    const std::optional<float> factor = ReadKeys(fps);
    if (!factor) return;
    CommandLine::GlobalTimeScale(*factor);
    if (Input::wasReleased(Key::backslash)) CDaemon::CallAfterOneFrame([] { CommandLine::GlobalTimeScale(0); });
    displayTime = Clocks::real() + shownSeconds;
}

std::optional<float> PlaybackKeys::ReadKeys(float fps) {
    constexpr float tapStep = 0.01f, holdStep = 0.001f, growthPerSecond = 5, repeatDelay = 0.1f;
    const float scale = Clocks::scaled.speed;
    const auto direction = [](bool (*is)(Key) noexcept) { return is(Key::rightBracket) - is(Key::leftBracket); };
    if (Input::wasReleased(Key::p)) return scale > 0 ? 0 : 1;
    if (Input::wasReleased(Key::backslash)) return 1;
    if (direction(Input::wasReleased) != 0) return scale + direction(Input::wasReleased) * tapStep;
    if (direction(Input::wasPressed) != 0) {
        pressFrames = 0;
        keyDownTime = Clocks::real() + repeatDelay;
    }
    if (direction(Input::isHeld) == 0 || Clocks::real() <= keyDownTime) return std::nullopt;
    const float heldSeconds = std::min(++pressFrames / std::max(fps, 1.f), 3.f);
    return scale + direction(Input::isHeld) * holdStep * std::exp(growthPerSecond * heldSeconds);
}

void PlaybackKeys::Draw(int depth) const {
    if (Clocks::real() >= displayTime && CommandLine::globalTimeScale == 1) return;
    const float scale = Clocks::scaled.speed;
    // At the foot of the screen, since the other tools have their controls at the top.
    constexpr float height = 58;
    DevGui::beginWindow("Playback",
                        {.area = {0, DevGui::screenSize().y - height, 0, height}, .depth = depth, .takesInput = false});
    DevGui::label(formatText("<color=lime><size=26>{0} x {1:0.00}", scale == 0 ? "||" : "|>", scale));
    DevGui::label("<color=silver><b>P</b> Pause/Play   <b>[</b> Slow down   <b>]</b> Speed up   <b>\\</b> Step");
    DevGui::endWindow();
}
