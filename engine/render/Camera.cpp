/*
 * Orders the running cameras, draws them in the frame's draw phase, and converts points between
 * world, viewport and screen. The conversions all rest on the view matrix, the projection and the
 * pixel rectangle, each worked out anew on every call, so a changed pose, lens or target counts at
 * once. Screen conversions go through viewport shares, and culling uses the same two matrices.
 */
#include "engine/render/Camera.h"

#include "engine/core/Sorting.h"
#include "engine/display/Display.h"
#include "engine/render/Frustum.h"
#include "engine/render/Renderer.h"
#include "engine/render/gpu/Painter.h"
#include "engine/scene/FrameLoop.h"

namespace engine {

DESCRIBE_ENUM(CameraClear, sky, color, depth, nothing)
DESCRIBE(Camera, depth, layers, clear, background, viewport, target, orthographic, halfHeight, fieldOfView, nearPlane,
         farPlane, ("private"), ownView, ownProjection, drawn, original)

namespace {

void drawCameras() {
    // The list is a copy that holds references, so a handler may start or stop cameras during the
    // loop. One that was stopped by an earlier camera is skipped by the second check.
    for (const Ref<Camera>& camera : Camera::all())
        if (camera->isRunning()) camera->drawNow();
}

const FrameHook drawHook(FramePhase::draw, drawCameras);

} // namespace

List<Ref<Camera>> Camera::all() {
    List<Ref<Camera>> cameras;
    cameras.append(running());
    sortStably(cameras, [](const Ref<Camera>& a, const Ref<Camera>& b) { return a->depth < b->depth; });
    return cameras;
}

Ref<Camera> Camera::main() {
    Camera* const* found = running().findIf([](const Camera* camera) { return camera->object().tag == "MainCamera"; });
    return found ? *found : nullptr;
}

Ref<Camera> Camera::showing(int layer) {
    Camera* last = nullptr;
    // On equal depth the later camera wins, which agrees with the stable sort in all(), where it
    // also draws later.
    for (Camera* camera : running())
        if (!camera->target && camera->layers.has(layer) && (!last || camera->depth >= last->depth)) last = camera;
    return last;
}

Rect Camera::pixelRect() const {
    const Vec2 size = target ? target->size() : Display::size();
    const auto toPixels = [size](Vec2 share) {
        return Vec2{std::round(share.x * size.x), std::round(share.y * size.y)};
    };
    // Rounds the edges, not the size, so that viewports sharing an edge meet without a gap: at 101
    // pixels, halves run from 0 to 51 and from 51 to 101.
    const Rect rect = Rect::between(toPixels(viewport.min()), toPixels(viewport.max()));
    // At least one pixel each way keeps aspect() and screenToViewport() from dividing by zero.
    return {rect.x, rect.y, std::max(rect.width, 1.f), std::max(rect.height, 1.f)};
}

float Camera::aspect() const {
    const Rect rect = pixelRect();
    return rect.width / rect.height;
}

Mat4 Camera::worldToView() const { return ownView ? *ownView : viewFrom(object().position(), object().rotation()); }

Mat4 Camera::projection() const {
    if (ownProjection) return *ownProjection;
    return orthographic ? orthographicProjection({halfHeight * aspect(), halfHeight}, nearPlane, farPlane)
                        : perspectiveProjection(fieldOfView, aspect(), nearPlane, farPlane);
}

Vec3 Camera::worldToViewport(Vec3 point) const {
    const Vec3 inView = worldToView().point(point);
    const Vec4 clip = projection() * withW(inView, 1);
    // Dividing by the size of w, not by w itself, keeps a point behind the camera on its own side,
    // and the lower bound keeps the result finite. With clip.x 1 and w 2 the scale is 0.25, which
    // gives 0.75.
    const float scale = 0.5f / std::max(std::fabs(clip.w), 1e-6f);
    return {0.5f + clip.x * scale, 0.5f + clip.y * scale, -inView.z};
}

Vec3 Camera::worldToScreen(Vec3 point) const {
    const Rect rect = pixelRect();
    const Vec3 share = worldToViewport(point);
    return withZ(rect.min() + share.xy() * rect.size(), share.z);
}

// Solved from the projection's x and y rows alone: its depth row is imprecise, and may be oblique.
Vec3 Camera::viewportToWorld(Vec3 point) const {
    const Mat4 lens = projection();
    // The clip position of the point straight ahead at this depth. Subtracting it removes any
    // sideways shift of the lens, and what remains is divided by the scale of x or y.
    const Vec4 onAxis = lens * Vec4{0, 0, -point.z, 1};
    const Vec2 clip = (point.xy() * 2 - Vec2{1, 1}) * std::fabs(onAxis.w);
    const Vec3 inView{(clip.x - onAxis.x) / lens.columns[0].x, (clip.y - onAxis.y) / lens.columns[1].y, -point.z};
    return worldToView().inverse().point(inView);
}

Vec2 Camera::screenToViewport(Vec2 point) const {
    const Rect rect = pixelRect();
    return {(point.x - rect.x) / rect.width, (point.y - rect.y) / rect.height};
}

Vec3 Camera::screenToWorld(Vec3 point) const { return viewportToWorld(withZ(screenToViewport(point.xy()), point.z)); }

Ray Camera::rayThrough(Vec2 screenPoint) const {
    const Vec3 origin = screenToWorld(withZ(screenPoint, nearPlane));
    // Two points at different depths give the direction for both kinds of lens: orthographic rays
    // come out parallel, perspective ones spread.
    return {origin, (screenToWorld(withZ(screenPoint, farPlane)) - origin).normalized()};
}

bool Camera::sees(const Bounds& worldBounds) const {
    return Frustum(projection() * worldToView()).touches(worldBounds);
}

void Camera::copyFrom(const Camera& other) {
    object().setPosition(other.object().position());
    object().setRotation(other.object().rotation());
    const auto settingsOf = [](auto& camera) {
        return std::tie(camera.depth, camera.layers, camera.clear, camera.background, camera.viewport, camera.target,
                        camera.orthographic, camera.halfHeight, camera.fieldOfView, camera.nearPlane, camera.farPlane,
                        camera.ownView, camera.ownProjection);
    };
    // Ties of references assign every setting in one go. A new setting must be added to this list,
    // or copies will lack it. Handlers of drawn are not copied.
    settingsOf(*this) = settingsOf(other);
    original = const_cast<Camera*>(&other);
}

void Camera::gather(DrawList& list) const {
    const Frustum view(projection() * worldToView());
    list.begin(object().position(), object().rotation(), orthographic, this);
    for (Renderer* renderer : Renderer::running())
        if (layers.has(renderer->object().layer())) list.gather(*renderer, view);
    list.finish();
}

void Camera::drawNow() {
    if (!Display::hasGraphics()) return;
    Painter::paintScene(*this);
    // Holds the camera until its handlers have returned, even if one of them drops the last other
    // reference.
    const Ref<Camera> self = this;
    guarded("A camera's handler", [this] { drawn(*this); });
}

void Camera::drawExtra(const Draw& draw) const {
    if (Display::hasGraphics()) Painter(Viewpoint::of(*this)).paint(draw);
}

} // namespace engine
