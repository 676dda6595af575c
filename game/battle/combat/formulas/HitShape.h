#pragma once
#include "game/foundation/Engine.h"

#include <variant>

/// A sector on the ground. Its outline doesn't belong to it.
struct HitCircle {
    /// The angle counts to each side; 0 or less stands for all round.
    HitCircle(Vec3 center, Vec3 forward, float radius, float halfAngleDegrees)
        : center(center), forward(forward), radius(radius), angle(FullIfNone(halfAngleDegrees)) {}

    static constexpr float FullIfNone(float halfAngleDegrees) { return halfAngleDegrees <= 0 ? 360 : halfAngleDegrees; }
    bool InArea(Vec3 point) const;

    Vec3 center, forward;
    float radius, angle;
};

/// A strip on the ground that begins at a point and runs forward. Its outline belongs to it.
struct HitRect {
    HitRect(Vec3 start, Vec3 forward, float halfWidth, float length);

    bool InArea(Vec3 point) const;

    /// Near left, near right, far right, far left.
    Vec3 vA, vB, vC, vD;
};

struct HitEmpty {
    static bool InArea(Vec3) { return false; }
};

/// The ground that a blow covers, as a plain value; a new one covers none.
class HitShape {
public:
    HitShape(HitEmpty = {}) {}
    HitShape(const HitCircle& sector) : form(sector) {}
    HitShape(const HitRect& strip) : form(strip) {}

    bool InArea(Vec3 point) const;

private:
    std::variant<HitEmpty, HitCircle, HitRect> form;
};
