#pragma once
#include "game/battle/ai/core/iAI.h"

/// Base of the AIs that fight as a hero does.
// Unfinished: all but the interface.
class CharAI : public iAI {
public:
    virtual void Init();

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
