#pragma once
#include "engine/scene/Scene.h"

/// Fills the loaded scene "Sample" with twenty heroes, each blending two motions, around a monster.
class SampleScene {
public:
    SampleScene();

    /// A burst of particles throws the monster over as a ragdoll.
    void strike();

    engine::List<engine::Ref<engine::SceneObject>> heroes;
    engine::Ref<engine::SceneObject> monster;
};
