#include "game/battle/hud/world/FreeArea.h"

#include "game/ui/framework/screen/UIAutoResize.h"

#include <algorithm>

namespace {

struct CoveredArea {
    /// The point of the screen's edge that it hangs on, from (-1, -1) at the lower left to (1, 1).
    Vec2 side;
    /// How far it reaches from there, to each side.
    Vec2 reach;
};

constexpr CoveredArea coveredAreas[] = {
    {{-1, 1}, {316, 126}},   // the leader's portrait
    {{-1, 1}, {172, 304}},   // the other two
    {{-1, 1}, {284, 176}},   // a mercenary's
    {{0, 1}, {200, 158}},    // the timer, a boss's bar and its button
    {{1, 1}, {380, 56}},     // the counters
    {{1, 1}, {92, 188}},     // pause and automatic play
    {{1, 0.34f}, {310, 46}}, // the count of hits
    {{-1, -1}, {214, 204}},  // the stick
    {{0, -1}, {246, 144}},   // the messages
    {{1, -1}, {276, 208}},   // the attack and two skills
    {{1, -1}, {204, 304}},   // the third skill and the dodge
};

/// Where the middle of a thing of that size must not be.
Rect Forbidden(const CoveredArea& area, Vec2 halfSize) {
    const Vec2 middle = area.side * UIAutoResize::ScreenCenter();
    // Controls that shrink for a device keep their distance from the edge, so only growth counts.
    const Vec2 reach = area.reach * std::max(UIAutoResize::BtnRate() * UIAutoResize::DPIRate(), 1.f) + halfSize;
    return Rect::between(middle - reach, middle + reach);
}

/// The share of the way from (0, 0) to `end` that lies before the box; 1 for a way that misses it.
float ShareBefore(const Rect& box, Vec2 end) {
    // Along each axis the way is between the box's two edges for one stretch. It is in the box where both hold.
    float enters = 0, leaves = 1;
    const auto narrow = [&](float low, float high, float length) {
        if (length == 0) {
            if (low > 0 || high < 0) leaves = -1;
            return;
        }
        enters = std::max(enters, std::min(low / length, high / length));
        leaves = std::min(leaves, std::max(low / length, high / length));
    };
    narrow(box.x, box.max().x, end.x);
    narrow(box.y, box.max().y, end.y);
    return enters < leaves ? enters : 1;
}

} // namespace

bool FreeArea::Contains(Vec2 point, Vec2 halfSize) {
    const Vec2 room = UIAutoResize::ScreenCenter() - halfSize;
    if (std::abs(point.x) > room.x || std::abs(point.y) > room.y) return false;
    return std::ranges::none_of(coveredAreas,
                                [&](const CoveredArea& area) { return Forbidden(area, halfSize).contains(point); });
}

Vec2 FreeArea::PullInside(Vec2 point, Vec2 halfSize) {
    float share = 1;
    for (const CoveredArea& area : coveredAreas) share = std::min(share, ShareBefore(Forbidden(area, halfSize), point));
    return point * share;
}
