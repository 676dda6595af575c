#pragma once
#include "game/foundation/Engine.h"

class IController;

/// Keeps the models that skills call up to strike for their caster.
// Unfinished: all but their speed.
class CustomBscPoseManager : public Component {
public:
    static Ref<CustomBscPoseManager> Instance();

    void ChangeSpeed(float speed);
    /// Ends all of that caster.
    void Close(const Ref<IController>& owner);
};
