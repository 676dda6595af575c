/*
 * Simulates particles in short steps and draws them as one mesh of quads. In each frame
 * `lateUpdate` passes game time to `simulate`, which moves the living, removes the expired and
 * lets `emitDuring` create new ones; `advance` enters at the same point by hand. `inCycle`,
 * `cycleTime` and `burstIsDue` hold the state of a cycle, while `paused` only keeps `lateUpdate`
 * away. `submit` then builds the quads in world space.
 */
#include "engine/render/ParticleEmitter.h"

#include "engine/render/Frustum.h"
#include "engine/scene/SceneObject.h"

namespace engine {

DESCRIBE_ENUM(EmitterShape, sphere, cone, ring, box)
DESCRIBE_ENUM(ParticleFacing, camera, flight, level)
DESCRIBE(ParticleEmitter, playsAutomatically, loops, delaySeconds, durationSeconds, playSpeed, emits, maxParticles,
         burst, perSecond, shape, radius, spreadDegrees, boxSize, lifetime, speed, size, degrees, spin, color, gravity,
         drag, colorOverLife, sizeOverLife, leavesTrail, facing, aspect, ("private"), live, quads, chance, pull,
         cycleTime, owed, cycles, inCycle, burstIsDue, paused)

namespace {

constexpr float longestStepSeconds = 0.05f;
constexpr float longestAdvanceSeconds = 60;
// Keeps a looping cycle with a duration of 0 from repeating endlessly within one step.
constexpr float shortestCycleSeconds = 0.01f;

Vec3 levelDirection(float turns) { return {std::cos(2 * pi * turns), 0, std::sin(2 * pi * turns)}; }

} // namespace

template<class F> void ParticleEmitter::forEach(Emitters which, F order) {
    order(*this);
    if (which == Emitters::thisOnly) return;
    const auto passOn = [&](const SceneObject& below) {
        if (const Ref<ParticleEmitter> emitter = below.get<ParticleEmitter>(); emitter && emitter != this)
            order(*emitter);
    };
    object().visitTree(passOn, Search::activeOnly);
}

void ParticleEmitter::play(Emitters which) {
    forEach(which, [](ParticleEmitter& emitter) {
        if (!emitter.inCycle) emitter.beginCycle();
        emitter.paused = false;
    });
}

void ParticleEmitter::stop(Emitters which) {
    // Ending the pause too lets the particles that are left go on ageing.
    forEach(which, [](ParticleEmitter& emitter) { emitter.inCycle = emitter.paused = false; });
}

void ParticleEmitter::clear(Emitters which) {
    forEach(which, [](ParticleEmitter& emitter) { emitter.live.clear(); });
}

void ParticleEmitter::rewind(Emitters which) {
    forEach(which, [](ParticleEmitter& emitter) {
        emitter.live.clear();
        emitter.beginCycle();
        emitter.paused = true;
    });
}

void ParticleEmitter::advance(float seconds, Emitters which) {
    forEach(which, [seconds](ParticleEmitter& emitter) {
        emitter.paused = true;
        emitter.simulate(seconds);
    });
}

void ParticleEmitter::whenEnabled() {
    Renderer::whenEnabled();
    // A cycle that was begun or rewound beforehand is kept, along with its pause.
    if (playsAutomatically && !inCycle) play(Emitters::thisOnly);
}

void ParticleEmitter::whenDisabled() {
    Renderer::whenDisabled();
    stop(Emitters::thisOnly);
    live.clear();
}

void ParticleEmitter::lateUpdate() {
    if (isPlaying()) simulate(Clocks::scaled.delta());
}

// The repeats of a loop don't come through here, so the delay applies once and chance runs on.
void ParticleEmitter::beginCycle() {
    // Instance 7 in its second cycle has 7 in the upper 32 bits of the seed and 2 in the lower.
    chance = Random(static_cast<std::uint64_t>(instanceId()) << 32 | ++cycles);
    cycleTime = -delaySeconds;
    owed = 0;
    inCycle = burstIsDue = true;
    // A burst of 10, then 20 a second that live for 2 seconds, make room for 51.
    live.reserve(truncateToInt(std::min<float>(maxParticles, burst + perSecond * lifetime.most + 1)));
}

void ParticleEmitter::simulate(float seconds) {
    const Vec3 down = -Vec3::up * gravity;
    // Particles in the world need the object's scale here. The others get it from their matrix
    // when drawn, so only the direction is turned.
    pull = leavesTrail ? down * scale() : object().rotation().inverse() * down;
    // 0.12 seconds become steps of 0.05, 0.05 and 0.02.
    for (float left = std::min(seconds * playSpeed, longestAdvanceSeconds); left > 0 && isAlive();
         left -= longestStepSeconds) {
        const float step = std::min(left, longestStepSeconds);
        for (Particle& particle : live) move(particle, step);
        live.removeIf([](const Particle& particle) { return particle.age >= particle.lifetime; });
        // Comes last, because `emit` itself moves the newborn through their share of the step.
        emitDuring(step);
    }
}

// Each particle is aged by the time since its own moment in the step, so that streams are even at any frame rate.
void ParticleEmitter::emitDuring(float seconds) {
    const float duration = std::max(durationSeconds, shortestCycleSeconds);
    while (inCycle && seconds > 0) {
        // Runs up to the next border, the end of the delay or of the cycle. With 0.02 of the delay
        // left, a step of 0.05 splits into 0.02 without births and 0.03 that opens with the burst.
        // It is negative if the duration was cut below the time already run; the cycle then ends.
        const float span = std::min(seconds, (cycleTime < 0 ? 0 : duration) - cycleTime);
        if (cycleTime >= 0) {
            if (std::exchange(burstIsDue, false))
                for (int i = 0; i < std::min(burst, maxParticles); ++i) emit(seconds);
            // The cap bounds the loop below when the rate is very high.
            owed = std::min(owed + std::max(perSecond * span, 0.f), maxParticles + 1.f);
            // At 40 a second, 0.5 owed grows to 2.5 in 0.05 seconds: two are born, aged 0.0375 and
            // 0.0125, and 0.5 is carried on.
            for (; owed >= 1; --owed) emit(seconds - span + (owed - 1) / perSecond);
        }
        const bool endsCycle = cycleTime >= 0 && span >= duration - cycleTime;
        cycleTime = endsCycle ? 0 : cycleTime + span;
        seconds -= std::max(span, 0.f);
        if (endsCycle) inCycle = burstIsDue = loops;
    }
}

void ParticleEmitter::emit(float ageSeconds) {
    if (!emits || live.size() >= maxParticles) return;
    const Ray birthplace = drawBirthplace();
    // The braces are evaluated in order, so moving a draw changes the picture that a seed gives.
    Particle particle{.position = birthplace.origin,
                      .velocity = birthplace.direction * speed.draw(chance),
                      .lifetime = lifetime.draw(chance),
                      .size = size.draw(chance),
                      .degrees = degrees.draw(chance),
                      .spin = spin.draw(chance),
                      .color = color};
    if (leavesTrail) {
        particle.position = object().toWorld(particle.position);
        particle.velocity = object().localToWorld().vector(particle.velocity);
    }
    move(particle, ageSeconds);
    if (particle.age < particle.lifetime) live.add(particle);
}

Ray ParticleEmitter::drawBirthplace() {
    const float around = chance.fraction(), outward = chance.fraction(), third = chance.fraction();
    const Vec3 level = levelDirection(around);
    switch (shape) {
    case EmitterShape::sphere: {
        const float height = 2 * third - 1;
        const Vec3 direction = level * std::sqrt(1 - height * height) + Vec3::up * height;
        // The cube root spreads births evenly through the volume: 0.125 gives half the radius,
        // within which an eighth of the sphere lies.
        return {direction * (radius * std::cbrt(outward)), direction};
    }
    case EmitterShape::cone: {
        // The same number sets distance and tilt, so particles from the rim lean out most; 0.25
        // gives half of both.
        const float tilt = spreadDegrees * radiansPerDegree * std::sqrt(outward);
        return {level * (radius * std::sqrt(outward)), level * std::sin(tilt) + Vec3::up * std::cos(tilt)};
    }
    case EmitterShape::ring: return {level * radius, level};
    case EmitterShape::box: return {(Vec3{around, outward, third} - Vec3::one / 2) * boxSize, Vec3::up};
    }
    return {};
}

void ParticleEmitter::move(Particle& particle, float seconds) const {
    const Vec3 before = particle.velocity;
    // Dividing, where subtracting could overshoot, keeps a strong drag from reversing the flight.
    particle.velocity = (before + pull * seconds) / (1 + drag * seconds);
    // The mean of both velocities makes a fall without drag exact at any step length.
    particle.position += (before + particle.velocity) * (seconds / 2);
    particle.degrees += particle.spin * seconds;
    particle.age += seconds;
}

Mat4 ParticleEmitter::particlesToWorld() const { return leavesTrail ? Mat4() : object().localToWorld(); }

float ParticleEmitter::scale() const { return std::fabs(object().worldScale().x); }

std::optional<Bounds> ParticleEmitter::worldBounds() const {
    if (live.empty()) return Bounds::around(object().position());
    Bounds box = Bounds::around(live.front().position);
    float largest = 0;
    for (const Particle& particle : live) {
        box.include(particle.position);
        largest = std::max(largest, particle.size);
    }
    const float growth = sizeOverLife.empty() ? 1 : std::ranges::max(sizeOverLife);
    box = transformed(box, particlesToWorld());
    // However it is turned, a quad reaches half its diagonal from its centre: size 1 and aspect 1
    // add about 1.41 to each axis.
    return Bounds::around(box.center(),
                          box.size() + Vec3::one * (largest * growth * scale() * std::hypot(aspect, 1.f)));
}

void ParticleEmitter::submit(DrawList& list) {
    const Mat4 toWorld = particlesToWorld();
    const Quat plane =
        facing == ParticleFacing::level ? object().rotation() * Quat::fromEuler({90, 0, 0}) : list.viewRotation();
    const Vec3 planeRight = plane * Vec3::right, planeUp = plane * Vec3::up;
    const float halfScale = scale() / 2;
    quads->clear();
    for (const Particle& particle : live) {
        // Living particles are younger than their lifetime, so the divisor is above 0 and the
        // share below 1.
        const float share = particle.age / particle.lifetime;
        const Vec3 center = toWorld.point(particle.position);
        const Vec3 flight = toWorld.vector(particle.velocity);
        // Flight along `planeUp` gives 90 degrees, and the picture's right side then points along
        // `planeUp`.
        const float radians = facing == ParticleFacing::flight
                                  ? std::atan2(dot(flight, planeUp), dot(flight, planeRight))
                                  : particle.degrees * radiansPerDegree;
        const Vec2 turn = Vec2{std::cos(radians), std::sin(radians)} *
                          (halfScale * particle.size * mixAlong(sizeOverLife, share, 1.f));
        const Vec3 right = (planeRight * turn.x + planeUp * turn.y) * aspect;
        const Vec3 up = planeUp * turn.x - planeRight * turn.y;
        const Color tint = particle.color * mixAlong(colorOverLife, share, Color::white);
        quads->addQuad({center - right - up, {0, 0}, tint}, {center - right + up, {0, 1}, tint},
                       {center + right + up, {1, 1}, tint}, {center + right - up, {1, 0}, tint});
    }
    list.add({.mesh = &*quads, .material = &materialOfPart(0)});
}

} // namespace engine
