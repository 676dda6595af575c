#pragma once
#include "game/foundation/Engine.h"

class FightSkill;

/// Casts a character's skills and keeps its buffs.
// Unfinished: only what the AI's estimate of damage reads.
class Influence : public Component {
public:
    /// The skills of its projectiles, by the id that a fly-item event names in `IP7`.
    Dictionary<int, Ref<FightSkill>> flyItemSkillMap;
};
