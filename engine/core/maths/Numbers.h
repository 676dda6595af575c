#pragma once
#include <cmath>
#include <cstdint>

// Every conversion from a floating-point number to an integer goes through here: a plain cast of NaN or of a number
// out of range is undefined. NaN gives 0; a number out of range gives the nearest end of the range.
namespace engine {

inline constexpr float pi = 3.14159265358979f;
inline constexpr float radiansPerDegree = pi / 180;
inline constexpr float degreesPerRadian = 180 / pi;

/// Toward zero.
constexpr int truncateToInt(double number) {
    if (number != number) return 0;
    return number >= INT32_MAX ? INT32_MAX : number <= INT32_MIN ? INT32_MIN : static_cast<int>(number);
}
constexpr std::int64_t truncateToInt64(double number) {
    if (number != number) return 0;
    return number >= 0x1p63 ? INT64_MAX : number <= -0x1p63 ? INT64_MIN : static_cast<std::int64_t>(number);
}
inline int floorToInt(double number) { return truncateToInt(std::floor(number)); }
inline int ceilToInt(double number) { return truncateToInt(std::ceil(number)); }
/// 2.5 gives 2, 3.5 gives 4.
inline int roundHalfToEven(double number) { return truncateToInt(std::nearbyint(number)); }
/// 2.5 gives 3, -2.5 gives -3.
inline int roundHalfAway(double number) { return truncateToInt(std::round(number)); }

/// NaN gives 0.
constexpr float clamp01(float number) { return number > 1 ? 1 : number > 0 ? number : 0; }
/// From `from` at 0 to `to` at 1, and no further.
constexpr float mix(float from, float to, float share) { return from + (to - from) * clamp01(share); }
/// Where `value` lies between `from` and `to`, from 0 to 1.
constexpr float shareOf(float from, float to, float value) {
    return from == to ? 0 : clamp01((value - from) / (to - from));
}
constexpr float moveToward(float from, float to, float maxStep) {
    return to - from > maxStep ? from + maxStep : from - to > maxStep ? from - maxStep : to;
}
/// `value` brought into [0, length).
inline float wrapInto(float value, float length) {
    const float wrapped = value - std::floor(value / length) * length;
    return wrapped < length ? wrapped : 0;
}
/// The shorter turn from one angle to another, from -180 to 180.
inline float turnDegrees(float fromDegrees, float toDegrees) { return std::remainder(toDegrees - fromDegrees, 360.f); }

} // namespace engine
