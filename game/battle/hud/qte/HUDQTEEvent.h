#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// Runs the quick-time prompts.
// Unfinished: all but what the hub asks.
class HUDQTEEvent : public Component {
public:
    void Init(const Ref<SceneObject>& parent, int depth);
    void AddQTE(int type, float posX, float posY, int neededToSucc, float delay, float duration, float dirX, float dirY,
                float timeScale);
};
