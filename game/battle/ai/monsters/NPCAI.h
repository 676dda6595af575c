#pragma once
#include "game/battle/ai/core/iAI.h"

/// Steers a monster by its rows of the AI tables.
// Unfinished: all but the interface.
class NPCAI : public iAI {
public:
    void Init(int aiID, bool is_friend);

    Ref<IController> Owner() const override;
    Ref<IController> Target() const override;
    void SetTarget(const Ref<IController>& target) override;
    Ref<IController> PrioritySceneObject() const override;
    void SetPrioritySceneObject(const Ref<IController>& object) override;
    void Reset() override;
    void SetPause(bool paused) override;
    float MoveSpeed() const override;
    void Focus(Vec3 direction) override;
    void SetAIDirectionVec(Vec3 step) override;
    void BlockHandle(BlockHandleType obstacle) override;
};
