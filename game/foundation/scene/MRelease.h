#pragma once
#include "game/foundation/Engine.h"

/// Lets an object go of all that its described fields hold. The engine does this for every component that it destroys,
/// so components need not call it.
class MRelease {
public:
    static void ClearAllObjectPoint(Object& obj) { clearReferences(obj); }
};
