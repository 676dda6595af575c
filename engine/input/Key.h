#pragma once
#include <cstdint>

namespace engine {

// clang-format off
/// Keys of the keyboard, further mouse buttons, and the buttons of a game controller. `escape` is a phone's back key.
enum class Key : std::uint8_t {
    none,
    a, b, c, d, e, f, g, h, i, j, k, l, m, n, o, p, q, r, s, t, u, v, w, x, y, z,
    digit0, digit1, digit2, digit3, digit4, digit5, digit6, digit7, digit8, digit9,
    f1, f2, f3, f4, f5, f6, f7, f8, f9, f10, f11, f12, f13,
    escape, enter, space, tab, backspace, forwardDelete, left, right, up, down, home, end, pageUp, pageDown,
    backQuote, leftBracket, rightBracket, backslash, shift, control, alt, mouseRight, mouseMiddle,
    padA, padB, padX, padY, padBack, padGuide, padStart, padLeftStick, padRightStick,
    padLeftShoulder, padRightShoulder, padUp, padDown, padLeft, padRight,
    count,
};
// clang-format on

/// Of a game controller. Sticks go from -1 to 1, up and right being positive; triggers from 0 to 1.
enum class Axis : std::uint8_t { leftX, leftY, rightX, rightY, leftTrigger, rightTrigger, count };

} // namespace engine
