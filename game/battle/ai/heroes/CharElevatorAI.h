#pragma once
#include "game/battle/ai/core/CharAI.h"

/// Walks a hero onto an elevator or along a secret way.
// Unfinished: all but what the cutscene objects ask.
class CharElevatorAI : public CharAI {
public:
    void Init() override;
    void MoveTo(Vec3 point, const Action& onArrival);
    /// Sets out after the delay.
    void StartSecretWay(const List<Ref<SceneObject>>& path, float delaySeconds);
};
