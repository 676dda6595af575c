#pragma once
#include "game/foundation/Engine.h"

class BscFrameData;
class CharController;
class CustomBscPoseController;
class FightEffect;
class IController;

/// Keeps the models that skills call up to strike for their caster.
// Unfinished: all but their speed.
class CustomBscPoseManager : public Component {
public:
    static Ref<CustomBscPoseManager> Instance();

    /// A passive effect has no event.
    Ref<CustomBscPoseController> CreateCustomBscPose(const Ref<FightEffect>& effect, const Ref<CharController>& caster,
                                                     const Ref<SceneObject>& place, const BscFrameData* event);
    void Clear();
    void ChangeSpeed(float speed);
    /// Ends all of that caster.
    void Close(const Ref<IController>& owner);
};
