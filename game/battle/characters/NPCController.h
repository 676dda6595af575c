#pragma once
#include "game/foundation/pools/PoolUnit.h"

/// The controller of a monster. The battle's monster pool keeps these by the file name of their model.
class NPCController : public PoolUnit {
    static const Type description;
};
