#pragma once
#include "game/foundation/Engine.h"

/// Keeps its object on the HUD over a point of the world.
class WorldToScreenPoint : public Component {
public:
    /// From the world to the HUD.
    using Del = Callback<Vec3(Vec3)>;

    Vec3 worldPoint;
    /// Added in the world, and on the HUD.
    Vec3 offset1, offset2;
    /// The hub's projection unless another is set.
    Del translateMethod;

protected:
    void whenEnabled() override { lateUpdate(); }
    void lateUpdate() override;
    Vec3 ProjectedPoint() const;

private:
    static const Type description;
};

/// The same for an object that moves.
class WorldToScreenTrans : public WorldToScreenPoint {
public:
    Ref<SceneObject> trans;

private:
    static const Type description;

    void lateUpdate() override;
};

/// Flies its object from a point of the world to a place on the HUD, in a second of battle time.
class WorldToScreenPointLerp : public WorldToScreenPoint {
public:
    WorldToScreenPointLerp() { setEnabled(false); }

    void Play();
    void SetChildActive(bool value);

    Vec2 to;
    /// The share of the flight that is done.
    float t = 0;
    Action onFinished;
    bool childActive = true;

private:
    static const Type description;

    void lateUpdate() override;
};
