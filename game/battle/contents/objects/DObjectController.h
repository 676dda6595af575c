#pragma once
#include "game/battle/characters/actors/IController.h"

/// Something in a room that can be broken.
// Unfinished: all but its kind.
class DObjectController : public IController {
public:
    bool InterAct(InterActiveInfo& info) override;

    std::string DObjectType;
};
