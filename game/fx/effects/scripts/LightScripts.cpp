/*
 * Both components read smooth noise along the scaled clock, so they stand still when it does.
 */
#include "game/fx/effects/scripts/LightScripts.h"

#include "engine/core/maths/Noise.h"
#include "engine/render/Light.h"

DESCRIBE(RealTimeLightFlicker, minIntensity, maxIntensity, changeSpeed, ("private"), myLight, perlinOffset)
DESCRIBE(LightPosWander, displacement, speed, ("private"), startpos)

void RealTimeLightFlicker::whenStarted() {
    myLight = object().get<Light>();
    // Seeded by the instance, so each light reads the noise at its own shift in time.
    perlinOffset = Random(instanceId()).fraction();
}

void RealTimeLightFlicker::update() {
    if (!myLight) return;
    const float swell = smoothNoise((Clocks::scaled.now() + perlinOffset) * changeSpeed, 0);
    myLight->intensity = mix(minIntensity, maxIntensity, swell);
}

void LightPosWander::update() {
    const auto drift = [this](float lane) { return smoothNoise(lane, Clocks::scaled.now() * speed); };
    // Measured from the start and not from the last position, so the drift never adds up.
    object().setLocalPosition(startpos + Vec3{drift(startpos.x), drift(startpos.y), drift(startpos.z)} * displacement);
}
