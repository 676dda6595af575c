#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "engine/widgets/input/Pointer.h"
#include "game/foundation/Engine.h"

class Hero;
namespace engine {
class Camera;
}

/// Shows a hero's model in the picture on its object, turning slowly or with the player's finger. The model stands far
/// from the scene before a camera of its own, so windows cover it as they cover any picture.
class HeroTurntable : public Component, public PointerListener {
public:
    /// In the hero's present skin, and without wings.
    void ShowHero(const Ref<Hero>& hero);
    /// None for an id below 1.
    void ShowWing(int wingID);

    float degreesPerSecond = 24;

private:
    static const Type description;

    void whenCreated() override;
    void whenDestroyed() override;
    void update() override;
    void whenPressed(bool isDown, const Pointer&) override { m_isHeld = isDown; }
    void whenDragged(const Pointer& pointer) override;

    void Turn(float degrees);

    Ref<Picture> m_picture;
    Ref<Camera> m_camera;
    Ref<SceneObject> m_stage, m_plate, m_model, m_wing;
    bool m_isHeld = false;
};
