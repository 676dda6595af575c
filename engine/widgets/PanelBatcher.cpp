/*
 * Turns the sorted widgets of each shown panel into batched meshes and hands these to a draw list.
 * updateAll() goes through the panels from back to front: update() places each widget, and if a
 * stamp or the number of widgets differs from the last time, sortIntoBatches() deals them out and
 * refills the meshes that need it. submit() only reads the result, so updateAll() has to come
 * first. The stamps come from one counter shared by all panels.
 */
#include "engine/widgets/PanelBatcher.h"

#include "engine/render/Texture.h"
#include "engine/scene/FrameLoop.h"
#include "engine/widgets/Layering.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Widget.h"
#include "engine/widgets/text/GlyphSheet.h"

namespace engine {

namespace {

// The first stamp handed out is 1, since place() takes 0 to mean that nothing valid has been
// placed yet.
std::uint32_t lastPlacementStamp = 0;

Dictionary<std::string, Ref<Material>> materialsByShader;
const FrameHook forgetWidgetMaterials(FramePhase::shutdown, [] { materialsByShader.clear(); });

// Answers the same material for the same name, so that widgets without a material of their own can
// match in batchFor().
const Ref<Material>& sharedMaterial(std::string_view shader) {
    Ref<Material>& material = materialsByShader[shader];
    if (!material) material = Material::withShader(shader.empty() ? Widget::plainShader : shader);
    return material;
}

/// What the panel and those above it leave visible, in its own space.
std::optional<ClipArea> clipAreaOf(const Panel& panel) {
    // Each clipping panel's rectangle is brought into this panel's space and intersected. The
    // softness is that of the nearest one that clips, which the loop meets first.
    std::optional<ClipArea> area;
    for (const Panel* each = &panel; each; each = each->panel().get()) {
        if (!each->clips()) continue;
        const Rect rect = each->rectIn(panel.object());
        area = area ? ClipArea{intersected(area->rect, rect), area->softness} : ClipArea{rect, each->softness};
    }
    return area;
}

} // namespace

void PanelBatcher::updateAll() {
    const auto updatePanels = [] {
        int queue = RenderQueue::transparent;
        for (const Ref<Panel>& panel : Layering::sortedPanels()) {
            if (!panel->batcher_) panel->batcher_ = make<PanelBatcher>();
            panel->batcher_->update(*panel, queue);
            // The next panel starts behind this one's last batch in the numbering: after one with
            // 3 batches, its queue is 3 higher.
            queue += panel->batchCount();
        }
    };
    const int generation = GlyphSheet::generation();
    updatePanels();
    // The labels that were built before the glyph sheet started anew have lost their glyphs.
    if (GlyphSheet::generation() != generation) updatePanels();
}

void PanelBatcher::update(Panel& panel, int firstQueue) {
    // A change in layering may have put a widget under another panel. Its pose has to be worked
    // out again then, even if its own pose version is the old one.
    const bool isRelayered = std::exchange(layeringVersion, Layering::version()) != Layering::version();
    bool hasChanged = batchedStamps.size() != panel.widgets_.size();
    batchedStamps.resize(panel.widgets_.size());
    for (int i = 0; i < panel.widgets_.size(); ++i) {
        Widget& widget = *panel.widgets_[i];
        place(widget, panel, isRelayered || widget.directPanel_);
        // The exchange must run for each widget, also when a change is already known, so this
        // can't become a short-circuiting \"or\". As no two placements share a stamp, a mere swap
        // shows as well: 7, 9 turned into 9, 7 differs at both places.
        hasChanged |= std::exchange(batchedStamps[i], widget.placement_.stamp) != widget.placement_.stamp;
    }
    if (hasChanged) sortIntoBatches(panel);

    // Without a new first queue or new batches the widgets' numbers still hold. Otherwise, with a
    // first queue of 3003, the widgets of the second batch get 3004. Those in no batch keep the
    // number they had.
    if (std::exchange(panel.renderQueue_, firstQueue) == firstQueue && !hasChanged) return;
    for (int i = 0; i < usedBatches; ++i)
        for (Widget* widget : batches[i].widgets) widget->renderQueue_ = firstQueue + i;
}

/// Gives the widget a new stamp when anything about it has changed.
void PanelBatcher::place(Widget& widget, const Panel& panel, bool ignoreVersion) {
    Widget::Placement& placement = widget.placement_;
    const float alpha = widget.finalAlpha();
    // Invisible before and now: neither its geometry nor its pose is needed. Its pose version
    // isn't followed meanwhile, which is why an old alpha of 0 counts below as a possible move.
    if (alpha == 0 && placement.alpha == 0 && placement.stamp != 0) return;
    // Must be asked before batching, because sortIntoBatches() and refillMeshIfChanged() read
    // geometry_ directly.
    const WidgetGeometry& geometry = widget.geometry();

    const std::uint32_t poseVersion = widget.object().poseVersion();
    const bool mayHaveMoved =
        ignoreVersion || poseVersion != placement.poseVersion || placement.alpha == 0 || placement.stamp == 0;
    FlatPose pose = placement.pose;
    if (mayHaveMoved) {
        pose = FlatPose::between(widget.object(), panel.object());
        if (geometry.snapsToPixels) pose.origin = GlyphSheet::snapped(pose.origin);
    }
    placement.poseVersion = poseVersion;
    // The pose is relative to the panel, so a widget that moved along with its panel keeps its
    // stamp, and the mesh stays as it is.
    if (placement.stamp != 0 && pose == placement.pose && alpha == placement.alpha) return;

    // Measured only for a widget without a valid stamp; moving or fading leaves its own bounds as
    // they were.
    if (placement.stamp == 0) placement.ownBounds = geometry.bounds();
    placement.pose = pose;
    placement.alpha = alpha;
    placement.stamp = ++lastPlacementStamp;
}

void PanelBatcher::sortIntoBatches(const Panel& panel) {
    usedBatches = 0;
    for (const Ref<Widget>& widget : panel.widgets_) {
        const WidgetGeometry& geometry = widget->geometry_;
        const Widget::Placement& placement = widget->placement_;
        if (placement.alpha == 0 || geometry.vertices.empty()) continue;
        const Rect bounds = placement.pose.bounds(placement.ownBounds);
        Batch& batch =
            batchFor(geometry.texture, widget->material_ ? widget->material_ : sharedMaterial(geometry.shader), bounds);
        // A batch taken up again still has the bounds of its last use, so its first widget
        // replaces them.
        batch.bounds = batch.widgets.empty() ? bounds : united(batch.bounds, bounds);
        batch.widgets.add(&*widget);
        batch.widgetBounds.add(bounds);
    }
    for (int i = 0; i < usedBatches; ++i) {
        if (batches[i].texture) batches[i].texture->prepare();
        batches[i].refillMeshIfChanged();
    }
    // Lets go of the textures of idle batches, while their lists and meshes stay for later use.
    for (int i = usedBatches; i < batches.size(); ++i) batches[i].texture = nullptr;
}

/// The hindmost batch of that look with nothing in the way in front of it, or else a new one in front of all.
PanelBatcher::Batch& PanelBatcher::batchFor(const Ref<Texture>& texture, const Ref<Material>& material,
                                            const Rect& bounds) {
    const auto suits = [&](const Batch& batch) { return batch.texture == texture && batch.material == material; };
    const int hindmost =
        static_cast<int>(std::find_if(batches.begin(), batches.begin() + usedBatches, suits) - batches.begin());
    Batch* found = nullptr;
    // Walks from the front towards the back and may pass a batch only if the new widget overlaps
    // nothing in it. With look A in batch 0 and look B in batch 1, another A joins batch 0 if it
    // is clear of B's widgets, or else opens batch 2. A batch that suits may be joined despite an
    // overlap, as the widget is drawn after those in it, but not passed.
    for (int i = usedBatches - 1; i >= hindmost; --i) {
        if (suits(batches[i])) found = &batches[i];
        if (i > hindmost && batches[i].overlaps(bounds)) break;
    }
    if (found) return *found;

    if (usedBatches == batches.size()) batches.add({});
    Batch& added = batches[usedBatches++];
    added.texture = texture;
    added.material = material;
    added.widgets.clear();
    added.widgetBounds.clear();
    return added;
}

// What was added last usually lies nearest.
bool PanelBatcher::Batch::overlaps(const Rect& rect) const {
    // The united bounds also cover the gaps between widgets, so they can only rule an overlap out;
    // the single rectangles decide.
    if (!bounds.overlaps(rect)) return false;
    for (const Rect* each = widgetBounds.end(); each != widgetBounds.begin();)
        if ((--each)->overlaps(rect)) return true;
    return false;
}

void PanelBatcher::Batch::refillMeshIfChanged() {
    const auto stampOf = [](const Widget* widget) { return widget->placement_.stamp; };
    // Equal stamps in equal order mean the same widgets in the same state, so the mesh can stay.
    if (std::ranges::equal(widgets, meshStamps, {}, stampOf)) return;
    meshStamps.clear();
    int vertexCount = 0;
    for (const Widget* widget : widgets) vertexCount += widget->geometry_.vertices.size();
    mesh->vertices.resize(vertexCount);

    Vertex* next = mesh->vertices.begin();
    for (const Widget* widget : widgets) {
        const Widget::Placement placement = widget->placement_;
        meshStamps.add(placement.stamp);
        for (const auto& [position, uv, color] : widget->geometry_.vertices) {
            next->position = withZ(placement.pose.point(position));
            next->uv = uv;
            next++->color = color.withAlpha(color.a * placement.alpha);
        }
    }

    // The indices of quads are always the same: only their number changes.
    const int quadCount = vertexCount / 4;
    // Adds what is missing and leaves the rest: growing from 2 quads to 3 adds 8, 9, 10, 8, 10,
    // 11. With fewer quads the loop does nothing and the resize cuts the end off. This needs
    // geometry that comes in fours, with the corners in order around the quad.
    for (int quad = mesh->indices.size() / 6; quad < quadCount; ++quad)
        for (const int corner : {0, 1, 2, 0, 2, 3}) mesh->indices.add(4 * quad + corner);
    mesh->indices.resize(6 * quadCount);
    mesh->markChanged();
}

void PanelBatcher::submit(const Panel& panel, DrawList& list) {
    if (panel.batchCount() == 0 || !FlatPose::inWorld(panel.object()).isInvertible()) return;
    const std::optional<ClipArea> clip = clipAreaOf(panel);
    for (int i = 0; i < panel.batchCount(); ++i) {
        const Batch& batch = panel.batcher_->batches[i];
        // A batch that is clipped away entirely costs no draw but keeps its queue number, so the
        // others stay in line with the numbers that update() gave their widgets.
        if (clip && !clip->rect.overlaps(batch.bounds)) continue;
        list.add({.mesh = batch.mesh.get(),
                  .material = batch.material.get(),
                  .toWorld = panel.object().localToWorld(),
                  .texture = batch.texture.get(),
                  .queue = panel.renderQueue() + i,
                  .sortingOrder = panel.sortingOrder(),
                  .clip = clip});
    }
}

} // namespace engine
