#pragma once
#include "game/foundation/Engine.h"

/// Templates may carry it; like every component, it lets go of its references when it is destroyed.
class ReleaseComponent : public Component {
    static const Type description;
};

/// A number that a template states about itself, for the inspector.
class ObjectMarkCount : public Component {
public:
    int objectCount = 0;

private:
    static const Type description;
};
