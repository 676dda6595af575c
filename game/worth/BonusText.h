#pragma once
#include "game/worth/Attributes.h"

/// A bonus as a player reads it: whole from 10 on, and else with one decimal where it has any.
inline std::string BonusText(float value) {
    const float steps = std::abs(value) < 10 ? 10 : 1;
    return AttributeNumberText(static_cast<float>(roundHalfAway(value * steps)) / steps);
}
inline std::string BonusText(int hundredths) { return BonusText(static_cast<float>(hundredths) / 100); }
