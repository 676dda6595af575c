#pragma once
// Components with which a template works on the materials of its own renderers.
#include "game/foundation/Engine.h"

namespace engine {
class Renderer;
}

/// Slides the texture of one material along, for water or a beam.
class sfx_UV_Scroller : public Component {
public:
    int targetMaterialSlot = 0;
    /// Widths and heights of the texture in a second.
    float speedX = 0.5f, speedY = 0.5f;

private:
    static const Type description;

    void whenStarted() override;
    void update() override;

    Ref<Renderer> renderer;
    Vec2 timeWent;
};

/// Takes the material's "_TintColor" through a row of colours, once.
class sfx_material_Gradient : public Component {
public:
    /// Spread evenly; the last one stays.
    List<Color> Gradient;
    /// At 1 the row takes a second.
    float timeMultiplier = 1;

private:
    static const Type description;

    void whenStarted() override;
    void update() override;

    void Tint(Color color) const;

    Ref<Renderer> renderer;
    float time = 0;
};

/// Gives the meshes of a downloaded model the app's own shaders of the same names, and goes.
class AttachShader : public Component {
    static const Type description;

    void whenStarted() override;
};
