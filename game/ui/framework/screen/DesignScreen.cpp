#include "game/ui/framework/screen/DesignScreen.h"

#include "game/foundation/scene/Screen.h"

DESCRIBE_ENUM(FullScreenType, eByWidth, eByHeight, eFull, eMaximum, eFixedFull)

int DesignScreen::GetScreenHeight() {
    constexpr int narrowestWidth = 1024;
    const int width = std::max(Screen::width(), 1), height = Screen::height();
    if (width * 2 >= height * 3) return 640;
    return std::max(768, (narrowestWidth * height + width - 1) / width);
}

int DesignScreen::GetScreenWidth() { return GetScreenHeight() * Screen::width() / std::max(Screen::height(), 1); }

bool DesignScreen::IsVeryWide() { return Screen::width() >= Screen::height() * 2; }

float DesignScreen::GetFullRate(float width, float height, FullScreenType type) {
    const float across = width > 0 ? GetScreenWidth() / width : 1;
    const float upright = height > 0 ? GetScreenHeight() / height : 1;
    switch (type) {
    case FullScreenType::eByWidth: return across;
    case FullScreenType::eByHeight: return upright;
    case FullScreenType::eFull: return std::max(across, upright);
    case FullScreenType::eMaximum: return 3;
    case FullScreenType::eFixedFull:
        return across >= 1 && upright >= 1 ? std::min(across, upright) : std::max(across, upright);
    }
    return 1;
}

Vec2 DesignScreen::GetFullSize(float width, float height, FullScreenType type) {
    const float rate = GetFullRate(width, height, type);
    return {std::ceil(width * rate), std::ceil(height * rate)};
}
