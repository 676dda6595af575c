#pragma once
#include "game/foundation/Engine.h"

/// Hosts the routines of `CommonData`, which is no component itself. It outlives scenes, so that a load does too.
class CommonDataBehavior : public Component {
public:
    /// Made on first use.
    static Ref<CommonDataBehavior> Instance();

private:
    static const Type description;

    void whenDestroyed() override { _instance = nullptr; }

    static inline Ref<CommonDataBehavior> _instance;
};
