#pragma once
#include "engine/animation/Tween.h"

namespace engine {

/// Base of the tweens that move a part of their object's pose, relative to its parent.
class PoseTween : public Tween {
public:
    Vec3 from, to;

protected:
    Vec3 at(float share) const { return from * (1 - share) + to * share; }

private:
    static const Type description;
};

/// Moves its object.
class PositionTween final : public PoseTween {
public:
    Vec3 current() const { return object().localPosition(); }

private:
    static const Type description;

    void show(float share) override { object().setLocalPosition(at(share)); }
};

/// Turns its object. The ends are angles in degrees and are not folded: from 0 to 720 is two full turns.
class RotationTween final : public PoseTween {
public:
    /// Each angle from -180 to 180.
    Vec3 current() const;

private:
    static const Type description;

    void show(float share) override { object().setLocalEuler(at(share)); }
};

/// Scales its object.
class ScaleTween final : public PoseTween {
public:
    ScaleTween() { from = to = Vec3::one; }

    Vec3 current() const { return object().localScale(); }

private:
    static const Type description;

    void show(float share) override { object().setLocalScale(at(share)); }
};

/// Takes its object from one object's position and scale to another's, also while those move. It keeps its parent.
class TravelTween final : public Tween {
public:
    /// Without `from`, it starts where the object stood when the tween first moved it.
    Ref<SceneObject> from, to;

private:
    static const Type description;

    void show(float share) override;

    std::optional<Vec3> ownPosition;
    Vec3 ownScale;
};

} // namespace engine
