#include "game/ui/framework/screen/DesignScreen.h"

#include "game/foundation/scene/Screen.h"

DESCRIBE_ENUM(FullScreenType, eByWidth, eByHeight, eFull, eMaximum, eFixedFull)

int DesignScreen::GetScreenHeight() { return Screen::width() * 2 >= Screen::height() * 3 ? 640 : 768; }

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
