#pragma once
#include "game/battle/ai/core/CharAI.h"

/// Fights for the player in automatic battles.
// Unfinished: all but its set-up.
class AutoCharAI : public CharAI {
public:
    void Init() override;
    void InitSkillBehavior(const List<int>& skillIDs);

    /// The exit that it last set out for.
    Vec3 exitPos;
};
