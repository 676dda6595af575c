#include "game/battle/dungeon/navigation/geometry/Matrix2x2.h"

void Matrix2x2::Set(float yawDegrees) {
    SetNor(180 - yawDegrees);
    angle = yawDegrees;
}

void Matrix2x2::SetNor(float degrees) {
    // Right angles come out exact. Otherwise rounding would decide whether a wall that ends on a cell's border
    // reaches into that cell.
    const auto snapped = [](float value) { return std::abs(value) < 1e-6f ? 0 : value; };
    const float cosine = snapped(std::cos(degrees * radiansPerDegree));
    const float sine = snapped(std::sin(degrees * radiansPerDegree));
    v1 = {cosine, -sine};
    v2 = {sine, cosine};
    angle = degrees;
}
