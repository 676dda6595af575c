#include "game/ui/framework/screen/UIAutoResize.h"

#include "engine/device/Device.h"
#include "engine/widgets/InterfaceRoot.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/foundation/scene/Screen.h"
#include "game/ui/framework/screen/DesignScreen.h"

DESCRIBE(UIAutoResize, RecalCameraView, ("private"), measuredPixels)

bool UIAutoResize::isTablet() {
    constexpr float tabletInches = 6;
    return Device::isAndroid() &&
           std::hypot(Screen::physicalWidth(), Screen::physicalHeight()) / Screen::dpi() >= tabletInches;
}

float UIAutoResize::Density() { return Screen::dpi(); }

float UIAutoResize::ButtonRateOf(int width, int height, float scale) {
    if (width * 3 == height * 4 || height < 768 || scale == 1) return 1;
    if (scale > 1) return width >= 960 ? 1.05f : std::min(scale, 1.1f);
    return width >= 1136 ? 0.95f : width >= 960 ? 0.9f : std::max(scale, 0.9f);
}

float UIAutoResize::DensityRate(float dpi, float btnRate) {
    if (dpi <= 160 || btnRate >= 1) return 1;
    return std::min(dpi / (dpi > 480 ? 460 : dpi > 320 ? 300 : 160), 1.1f);
}

float UIAutoResize::SmallStepOf(float dpi) {
    constexpr float longestStep = 15;
    return dpi > 0 ? std::min(std::sqrt(dpi), longestStep) : longestStep;
}

Vec2 UIAutoResize::FitResolution(Vec2 screen, Vec2 target) {
    if (screen.x / screen.y >= target.x / target.y) return {std::nearbyint(screen.x / (screen.y / target.y)), target.y};
    return {target.x, std::nearbyint(screen.y / (screen.x / target.x))};
}

void UIAutoResize::RecalCameraView() {
    const Ref<InterfaceRoot> root = object().get<InterfaceRoot>();
    if (!root) return;
    root->setDesignHeight(DesignScreen::GetScreenHeight());
    unitsPerPixel = root->unitsPerPixel();
    screenSize = root->size();
}

void UIAutoResize::SetDisplayResolutionForUpdate(int width, int height) {
    if (ZephMainController::Instance()) run(RecalResolution(width, height, true));
}

Routine UIAutoResize::RecalResolution(int width, int height, bool recalculate) {
    Vec2 size{static_cast<float>(width), static_cast<float>(height)};
    if (recalculate) {
        logInfo("The resolution is ", Screen::width(), " x ", Screen::height(), ".");
        size = FitResolution(Display::size(), size);
    }
    if (const Ref<ZephMainController> battle = ZephMainController::Instance()) {
        battle->ResWidth = size.x;
        battle->ResHeight = size.y;
    }
    if (!(size.x > 0 && size.y > 0)) co_return;

    Screen::SetResolution(truncateToInt(size.x), truncateToInt(size.y), false);
    logInfo("The new resolution is ", size.x, " x ", size.y, ".");
    co_await seconds(0.1f);
    RecalCameraView();
}

// A desktop's window can be dragged to another size at any time.
void UIAutoResize::update() {
    if (std::exchange(measuredPixels, Display::size()) != Display::size()) RecalCameraView();
}

void UIAutoResize::whenCreated() {
    measuredPixels = Display::size();
    RecalCameraView();
    buttonRate = ButtonRateOf(Screen::width(), Screen::height(), unitsPerPixel);
}
