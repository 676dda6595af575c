#pragma once
#include "engine/core/maths/Numbers.h"

#include <optional>
#include <string_view>

namespace engine {

/// Red, green, blue and opacity, each from 0 to 1. It starts as white.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    static const Color white, black, gray, red, green, blue, yellow, clear;

    static constexpr Color fromBytes(int r, int g, int b, int a = 255) {
        return {r / 255.f, g / 255.f, b / 255.f, a / 255.f};
    }
    /// "RRGGBB" or "RRGGBBAA", with or without a leading "#".
    static std::optional<Color> fromHex(std::string_view digits);

    constexpr Color withAlpha(float alpha) const { return {r, g, b, alpha}; }
    friend constexpr Color operator*(Color x, Color y) { return {x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a}; }
    friend constexpr bool operator==(Color, Color) = default;
};

inline constexpr Color Color::white{}, Color::black{0, 0, 0}, Color::gray{0.5f, 0.5f, 0.5f}, Color::red{1, 0, 0},
    Color::green{0, 1, 0}, Color::blue{0, 0, 1}, Color::yellow{1, 0.92f, 0.016f}, Color::clear{0, 0, 0, 0};

constexpr Color mix(Color from, Color to, float share) {
    return {mix(from.r, to.r, share), mix(from.g, to.g, share), mix(from.b, to.b, share), mix(from.a, to.a, share)};
}

} // namespace engine
