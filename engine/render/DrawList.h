#pragma once
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"

namespace engine {

class Camera;
class Frustum;
class Renderer;

/// A rectangle in a mesh's own x and y, outside which the interface shaders show nothing.
struct ClipArea {
    Rect rect;
    /// How far inside the edges things begin to fade.
    Vec2 softness;
};

/// One piece of drawing. What it points at must live until the camera has drawn.
struct Draw {
    const Mesh* mesh = nullptr;
    const Material* material = nullptr;
    Mat4 toWorld;
    std::optional<IndexRange> range;  ///< all of the mesh when not given
    const Texture* texture = nullptr; ///< in place of the material's main texture
    std::optional<int> queue;         ///< in place of the material's
    std::optional<int> sortingOrder;  ///< in place of the renderer's
    std::optional<ClipArea> clip;
    /// Part of a static batch: neighbours that look alike are drawn in one go.
    bool isBatched = false;
};

/// What one camera draws, in order. Renderers never draw by themselves: in each frame every camera `begin`s the list,
/// offers it the renderers of its layers, which `add` their draws if they are in view, and `finish`es it.
///
/// The opaque queues come first, then the others; within each half the sorting order decides, then the queue, then the
/// distance: opaque things from near to far, so that what they hide is never shaded, and the others from far to near.
/// Draws of one renderer that tie keep the order in which it added them.
///
/// The list holds no lights and sets no state of the driver: it only says what, where and in which order.
class DrawList {
public:
    struct Entry {
        Draw draw;
        const Renderer* renderer = nullptr;
        Bounds bounds; ///< in the world
        int queue = 0;
        int serial = 0;
        float distance = 0;

        bool isOpaque() const noexcept { return queue <= RenderQueue::lastOpaque; }
    };

    /// Begins anew, and keeps the room.
    void begin(Vec3 eyePosition, Quat eyeRotation, bool orthographic, const Camera* camera = nullptr);
    /// Lets the renderer add its draws, unless it lies outside the view.
    void gather(Renderer& renderer, const Frustum& view);
    /// Sorts the draws and joins those of a static batch.
    void finish();

    /// For a renderer that is being gathered.
    void add(const Draw& draw);
    /// The one that it is gathered for; nullptr for a shadow map.
    const Camera* camera() const noexcept { return viewer; }
    /// Which way the camera is turned.
    Quat viewRotation() const noexcept { return rotation; }
    /// The direction in which the camera sees a point, of any length.
    Vec3 sightLineTo(Vec3 point) const noexcept { return isOrthographic ? rotation * Vec3::forward : point - eye; }

    /// After `finish`.
    const List<Entry*>& entries() const noexcept { return ordered; }

private:
    const Camera* viewer = nullptr;
    Vec3 eye;
    Quat rotation;
    bool isOrthographic = false;
    Entry current;
    List<Entry> gathered;
    List<Entry*> ordered;
};

} // namespace engine
