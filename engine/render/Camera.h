#pragma once
#include "engine/render/DrawList.h"
#include "engine/render/RenderTexture.h"
#include "engine/scene/Enlisted.h"
#include "engine/scene/World.h"

namespace engine {

/// What a camera does to its viewport before it draws.
enum class CameraClear {
    sky,   ///< the atmosphere's sky; the background colour when there is none
    color, ///< the background colour
    depth, ///< keeps the picture, and draws in front of all of it
    nothing,
};

/// Draws what lies along its object's z axis. In every drawn frame the running cameras draw, the lowest depth first.
/// Most pictures are made by two of them: the world's clears the screen, and the interface's, with a higher depth,
/// keeps that picture and draws in front of it (`CameraClear::depth`).
///
/// Screen points are pixels from the lower left corner of the window or target. Viewport points run from (0, 0) to
/// (1, 1) across the camera's part of it. The z of both is the distance in front of the camera, in world units.
class Camera final : public Enlisted<Camera> {
public:
    /// The running cameras, by depth.
    static List<Ref<Camera>> all();
    /// The running camera on an object tagged "MainCamera", or nothing.
    static Ref<Camera> main();
    /// The last one to draw that layer to the window, or nothing.
    static Ref<Camera> showing(int layer);

    /// Its part of the window or target, in whole pixels.
    Rect pixelRect() const;
    float aspect() const;

    /// The result is always finite. A point behind the camera has a negative z, and lies on the side of the middle
    /// to which one would have to turn.
    Vec3 worldToViewport(Vec3 point) const;
    Vec3 worldToScreen(Vec3 point) const;
    Vec3 viewportToWorld(Vec3 point) const;
    Vec3 screenToWorld(Vec3 point) const;
    Vec2 screenToViewport(Vec2 point) const;
    /// From the near plane into the scene.
    Ray rayThrough(Vec2 screenPoint) const;
    bool sees(const Bounds& worldBounds) const;

    /// In view space the camera looks along -z, as the graphics driver has it.
    Mat4 worldToView() const;
    Mat4 projection() const;
    /// Takes over another camera's pose and all its settings, and draws the interface that it draws.
    void copyFrom(const Camera& other);
    /// That camera itself, or one that was last copied from it.
    bool standsFor(const Camera& other) const noexcept { return this == &other || original == &other; }

    /// Draws at once, also when it is disabled. Does nothing without a display.
    void drawNow();
    /// Draws one more thing over its picture: for the handlers of `drawn`.
    void drawExtra(const Draw& draw) const;
    /// What it would draw. This needs no display.
    void gather(DrawList& list) const;

    int depth = 0;
    LayerMask layers;
    CameraClear clear = CameraClear::sky;
    Color background = Color::black;
    /// As shares of the window or target.
    Rect viewport{0, 0, 1, 1};
    /// Nothing stands for the window.
    Ref<RenderTexture> target;

    bool orthographic = false;
    /// Of an orthographic view, in world units.
    float halfHeight = 1;
    /// Of a perspective view: degrees from bottom to top.
    float fieldOfView = 60;
    float nearPlane = 0.3f;
    float farPlane = 1000;
    /// These replace what follows from the pose and the lens. A view that mirrors the world still shows front faces.
    std::optional<Mat4> ownView, ownProjection;

    /// Raised each time it has drawn.
    Event<void(Camera&)> drawn;

private:
    static const Type description;

    Ref<Camera> original;
};

} // namespace engine
