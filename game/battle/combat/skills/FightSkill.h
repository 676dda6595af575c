#pragma once
#include "game/foundation/Engine.h"

/// A skill as one character has it: its effects at that character's level, its costs and its cooldown.
// Unfinished: only what the AI's estimate of damage reads.
class FightSkill : public Object {
public:
    /// The sum over its damage effects.
    int Power() const;
};
