/*
 * Decides which interface camera draws which panel, converts between screen and world, and hands
 * the panels to the draw list. Cameras enter a list when they are enabled; `frontToBack` sorts the
 * running ones into a second list, whose first is `current`. `submit` takes just the panels for
 * which `showing` names this camera, so no two interface cameras draw the same panel.
 */
#include "engine/widgets/InterfaceCamera.h"

#include "engine/widgets/InterfaceRoot.h"
#include "engine/widgets/Layering.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/PanelBatcher.h"
#include "engine/widgets/text/GlyphSheet.h"

#include <bit>

namespace engine {

DESCRIBE(InterfaceCamera, acceptsMouse, acceptsTouch, ("private"), camera_)

namespace {

/// In world units, before and behind the camera: over 3,000 interface units.
constexpr float interfaceDepthRange = 10;
constexpr int interfaceCameraDepth = 10;

List<Ref<InterfaceCamera>> enabledInterfaceCameras;
// Shared by all callers of `frontToBack`: a loop over it must not call `current`, nor `showing`,
// which may fall back on it.
List<Ref<InterfaceCamera>> interfaceCamerasInOrder;

} // namespace

Ref<InterfaceCamera> InterfaceCamera::current() {
    return frontToBack().empty() ? nullptr : interfaceCamerasInOrder.front();
}

const List<Ref<InterfaceCamera>>& InterfaceCamera::frontToBack() {
    List<Ref<InterfaceCamera>>& ordered = interfaceCamerasInOrder;
    ordered.clear();
    for (const Ref<InterfaceCamera>& each : enabledInterfaceCameras) {
        // Reads the field because `camera()` would add a missing camera.
        if (!each->camera_ || !each->camera_->isRunning()) continue;
        // Only those with a greater depth stay ahead, so among equals the one enabled last comes
        // first.
        const auto liesInFront = [&](const auto& other) { return other->camera_->depth > each->camera_->depth; };
        ordered.insert(static_cast<int>(std::ranges::count_if(ordered, liesInFront)), each);
    }
    return ordered;
}

Ref<InterfaceCamera> InterfaceCamera::showing(const SceneObject& object) {
    if (const Ref<InterfaceCamera> above = object.getAbove<InterfaceCamera>()) return above;
    // A match counts here even if its camera doesn't run; its panels then stay undrawn and don't
    // pass to the current one.
    for (const Ref<InterfaceCamera>& each : enabledInterfaceCameras)
        if (each->object().root() == object.root()) return each;
    return current();
}

Ref<Camera> InterfaceCamera::camera() const {
    // A camera that is already there keeps its settings; those below are for a new one.
    if (!camera_) camera_ = object().get<Camera>();
    if (camera_) return camera_;
    camera_ = object().add<Camera>();
    camera_->orthographic = true;
    camera_->clear = CameraClear::depth;
    camera_->depth = interfaceCameraDepth;
    camera_->layers = {1u << object().layer()};
    // Negative, so that panels at the camera's own depth are seen.
    camera_->nearPlane = -interfaceDepthRange;
    camera_->farPlane = interfaceDepthRange;
    return camera_;
}

Rect InterfaceCamera::worldRect() const {
    const Ref<Camera> lens = camera();
    // Half the size of the view: an aspect of 1.5 and a half height of 2 give 3 and 2, so 6 by 4
    // around the object.
    const Vec2 reach = Vec2{lens->aspect(), 1} * lens->halfHeight;
    return widened(shifted({}, object().position().xy()), reach);
}

Vec2 InterfaceCamera::toWorld(Vec2 screenPoint) const {
    return pointOf(worldRect(), camera()->screenToViewport(screenPoint));
}

Vec2 InterfaceCamera::toScreen(Vec2 worldPoint) const {
    const Rect seen = worldRect();
    // Becomes a share of the view: 1.5 from the left edge of 6 is 0.25, a quarter of the pixel
    // width.
    const Vec2 offset = worldPoint - seen.min();
    return pointOf(camera()->pixelRect(), Vec2{offset.x / seen.width, offset.y / seen.height});
}

void InterfaceCamera::submit(DrawList& list) {
    if (!camera_ || !list.camera() || !list.camera()->standsFor(*camera_)) return;
    // The glyph scale comes from the frontmost camera's root, whichever camera is drawing, so all
    // of them set the same one.
    const Ref<InterfaceCamera> front = current();
    if (const Ref<InterfaceRoot> root = front ? front->object().getAbove<InterfaceRoot>() : nullptr)
        GlyphSheet::setPixelsPerUnit(1 / root->unitsPerPixel());
    PanelBatcher::updateAll();
    for (const Ref<Panel>& panel : Layering::sortedPanels())
        if (showing(panel->object()) == this) PanelBatcher::submit(*panel, list);
}

// A camera asks only the renderers on its own layers.
void InterfaceCamera::whenCreated() {
    const LayerMask seen = camera()->layers;
    // Moves the object to the lowest layer that the camera sees: bits 0b100100 give 2. Without the
    // test, no bits at all would give 32, which is no layer.
    if (!seen.has(object().layer()) && seen.bits != 0) object().setLayer(std::countr_zero(seen.bits));
}

void InterfaceCamera::whenEnabled() {
    Renderer::whenEnabled();
    enabledInterfaceCameras.add(this);
}

void InterfaceCamera::whenDisabled() {
    Renderer::whenDisabled();
    enabledInterfaceCameras.remove(this);
    // Otherwise the sorted list would keep its reference to this camera until the next refill.
    interfaceCamerasInOrder.clear();
}

} // namespace engine
