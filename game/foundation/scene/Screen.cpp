#include "game/foundation/scene/Screen.h"

#include "engine/scene/FrameLoop.h"
#include "game/foundation/CDaemon.h"

namespace {

constexpr float fallbackDotsPerInch = 132;

const FrameHook forgetScreenSession(FramePhase::shutdown, Screen::ForgetSession);

} // namespace

void Screen::SetResolution(int width, int height, bool fullscreen, int preferredRefreshRate) {
    PhysicalSize();
    Display::setFullScreen(fullscreen);
    Display::resize(width, height);
    if (preferredRefreshRate > 0) Display::targetFrameRate = preferredRefreshRate;

    CDaemon::CancelCall(untilCall);
    const auto isInEffect = [width, height] { return Display::width() == width && Display::height() == height; };
    const Routine waiting = CDaemon::UntilCall({nullptr, isInEffect}, [] { onSetResolution(); });
    // When it is over already, a handler may have asked for yet another size, whose wait must stay.
    if (!waiting.isDone()) untilCall = waiting;
}

float Screen::dpi() { return Display::dotsPerInch() > 1 ? Display::dotsPerInch() : fallbackDotsPerInch; }

float Screen::logicalDpi() { return dpi() * (Display::size().length() / PhysicalSize().length()); }

void Screen::ForgetSession() {
    onSetResolution.clear();
    untilCall = {};
    physicalSize.reset();
}

Vec2 Screen::PhysicalSize() {
    if (!physicalSize) physicalSize = Display::size();
    return *physicalSize;
}
