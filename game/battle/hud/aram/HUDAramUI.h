#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// Offers two skills to choose from, in the lane mode.
// Unfinished: all but what the base page asks.
class HUDAramUI : public Component {
public:
    void ShowSkill(int skillA, int skillB);
    /// Team 1 is the player's, 2 the enemy's.
    void AddSkillToGrid(int team, int skillID);

    Ref<SceneObject> selectSkillUI;
};
