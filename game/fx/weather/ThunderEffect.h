#pragma once
#include "game/foundation/Engine.h"

/// The lightning of a stormy room.
// Unfinished: all of it; this is what a character's motion asks of it.
class ThunderEffect : public Component {
public:
    void DoOnce();
};
