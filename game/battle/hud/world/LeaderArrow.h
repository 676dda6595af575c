#pragma once
#include "game/foundation/Engine.h"

class CharController;
class WorldToScreenTrans;

/// A mark on the ground that stays under a character and turns with it.
class LeaderArrow : public Component {
public:
    /// The character's object; the mark's parent unless it is set.
    virtual Ref<SceneObject> PC() const { return _PC; }
    virtual void SetPC(const Ref<SceneObject>& character);

    /// The point to which it guides.
    Vec3 target;

protected:
    void whenEnabled() override { update(); }
    void update() override;

private:
    static const Type description;

    Ref<SceneObject> _PC;
    Ref<CharController> m_CharController;
};

/// The signpost on the HUD, which circles the hero and points to `target`.
class LeaderArrow2 : public LeaderArrow {
public:
    void SetPC(const Ref<SceneObject>& character) override;

    /// Its distance from the hero, on the HUD.
    int radius = 100;
    /// The picture, which points up.
    Ref<SceneObject> arrow;
    Ref<WorldToScreenTrans> worldToScreenTrans;

private:
    static const Type description;

    void update() override;
};
