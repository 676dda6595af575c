#pragma once
#include "engine/render/FloatRange.h"
#include "engine/render/Renderer.h"

namespace engine {

/// Where particles are born and which way they fly, in the emitter's own space.
enum class EmitterShape {
    sphere, ///< within `radius`, outwards
    cone,   ///< on a level disc of `radius`, upwards, spreading by up to `spreadDegrees`
    ring,   ///< on a level circle of `radius`, outwards
    box,    ///< within `boxSize`, upwards
};

/// How a particle's picture is turned.
enum class ParticleFacing {
    camera,
    flight, ///< towards the camera too, with the picture's right side leading
    level,  ///< lying in the emitter's xz plane
};

/// Whether an order is also for the emitters on the objects below.
enum class Emitters { thisOnly, andBelow };

/// Makes, moves and draws particles, on game time.
///
/// A cycle begins with a burst, and emits at an even rate for its duration. Particles outlive their cycle. Sizes,
/// speeds and gravity scale with the object, so an effect also works among widgets. Chance is seeded by the emitter:
/// the same run gives the same picture.
class ParticleEmitter final : public Renderer {
public:
    struct Particle {
        Vec3 position, velocity;
        float age = 0, lifetime = 0;
        float size = 0;
        float degrees = 0, spin = 0;
        Color color;
    };

    ParticleEmitter() { castsShadows = false; }

    /// Goes on after a pause, or begins a cycle unless one is under way.
    void play(Emitters which = Emitters::andBelow);
    /// Ends the emission; the particles live out their time.
    void stop(Emitters which = Emitters::andBelow);
    /// Removes the particles.
    void clear(Emitters which = Emitters::andBelow);
    /// Back to the beginning of a cycle, without particles, and paused.
    void rewind(Emitters which = Emitters::andBelow);
    /// Steps by hand, at `playSpeed`. It is paused afterwards: frames leave it alone until it is played or stopped.
    void advance(float seconds, Emitters which = Emitters::andBelow);

    /// A cycle is under way, or particles are left.
    bool isAlive() const noexcept { return inCycle || !live.empty(); }
    bool isPlaying() const noexcept { return isAlive() && !paused; }
    /// In the world with `leavesTrail`, otherwise in the emitter's own space.
    const List<Particle>& particles() const noexcept { return live; }

    std::optional<Bounds> worldBounds() const override;
    void submit(DrawList& list) override;

    bool playsAutomatically = true;
    bool loops = false;
    float delaySeconds = 0;
    float durationSeconds = 1;
    float playSpeed = 1;

    /// While it is off, cycles run but nothing is born.
    bool emits = true;
    int maxParticles = 200;
    int burst = 0;
    float perSecond = 0;

    EmitterShape shape = EmitterShape::sphere;
    float radius = 0;
    float spreadDegrees = 20;
    Vec3 boxSize = Vec3::one;

    /// What each particle is born with. `spin` is in degrees a second.
    FloatRange lifetime{1, 1}, speed, size{1, 1}, degrees, spin;
    Color color;

    /// Downwards in the world, in units a second squared.
    float gravity = 0;
    /// The speed falls by about this share in a second.
    float drag = 0;
    /// Factors, spread evenly over a particle's life.
    List<Color> colorOverLife;
    List<float> sizeOverLife;
    /// Particles stay where they are when the emitter moves on.
    bool leavesTrail = false;

    ParticleFacing facing = ParticleFacing::camera;
    /// The picture's width for a height of 1.
    float aspect = 1;

protected:
    void whenEnabled() override;
    void whenDisabled() override;

private:
    static const Type description;

    template<class F> void forEach(Emitters which, F order);
    void lateUpdate() override;
    void beginCycle();
    void simulate(float seconds);
    void emitDuring(float seconds);
    void emit(float ageSeconds);
    Ray drawBirthplace();
    void move(Particle& particle, float seconds) const;
    Mat4 particlesToWorld() const;
    float scale() const;

    List<Particle> live;
    Ref<Mesh> quads = make<Mesh>();
    Random chance;
    Vec3 pull;           ///< gravity in the particles' space
    float cycleTime = 0; ///< negative during the delay
    float owed = 0;      ///< the part of a particle that the rate has gathered
    int cycles = 0;
    bool inCycle = false, burstIsDue = false, paused = false;
};

} // namespace engine
