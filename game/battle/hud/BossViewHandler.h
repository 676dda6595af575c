#pragma once
#include "game/foundation/Engine.h"

class NPCController;

/// Knows the bosses on the field, and which of them the view follows.
// Unfinished: only the list, which steering reads; no target, event or operations.
class BossViewHandler : public Object {
public:
    void UnRegister(const Ref<NPCController>& monster);

    /// In the order in which they came.
    List<Ref<NPCController>> npcs;
};
