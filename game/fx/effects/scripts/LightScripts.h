#pragma once
// Components that make the light of a fire restless.
#include "game/foundation/Engine.h"

namespace engine {
class Light;
}

/// Lets the light on its object swell and sink smoothly between two intensities.
class RealTimeLightFlicker : public Component {
public:
    float minIntensity = 1, maxIntensity = 1;
    /// About as many changes a second.
    float changeSpeed = 1;

private:
    static const Type description;

    void whenStarted() override;
    void update() override;

    Ref<Light> myLight;
    float perlinOffset = 0; ///< keeps two torches from flickering in step
};

/// Lets its object drift about, by up to `displacement` along each axis.
class LightPosWander : public Component {
public:
    float displacement = 0, speed = 0;

private:
    static const Type description;

    void whenStarted() override { startpos = object().localPosition(); }
    void update() override;

    Vec3 startpos;
};
