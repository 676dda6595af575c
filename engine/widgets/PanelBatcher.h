#pragma once
#include "engine/render/DrawList.h"
#include "engine/widgets/FlatPose.h"

namespace engine {

class Panel;
class Widget;

/// Turns one panel's widgets into meshes. Internal to the toolkit.
///
/// Widgets with the same texture and shader share a batch, also when others lie between them in depth, as long as
/// they don't overlap those. The meshes are in the panel's space, so moving, scaling or scrolling it rebuilds nothing.
///
/// Every widget bears a stamp, which is replaced when its geometry, its pose in the panel or its opacity changes. While
/// all stamps of a panel are the old ones, nothing happens. Otherwise its widgets are dealt out to batches anew, and a
/// mesh is refilled only if the stamps in its batch differ from those that it was filled from.
class PanelBatcher final : public Object {
public:
    /// Brings the batches of all shown panels up to date, and deals out their render queues.
    static void updateAll();
    /// Adds the draws of a panel that is up to date.
    static void submit(const Panel& panel, DrawList& list);

    int batchCount() const noexcept { return usedBatches; }

private:
    struct Batch {
        Ref<Texture> texture;
        Ref<Material> material;
        List<Widget*> widgets; ///< valid while the panel's list is unchanged
        List<Rect> widgetBounds;
        Rect bounds;
        Ref<Mesh> mesh = make<Mesh>();
        List<std::uint32_t> meshStamps; ///< of the widgets that the mesh was filled from

        bool overlaps(const Rect& rect) const;
        void refillMeshIfChanged();
    };

    static void place(Widget& widget, const Panel& panel, bool ignoreVersion);
    void update(Panel& panel, int firstQueue);
    void sortIntoBatches(const Panel& panel);
    Batch& batchFor(const Ref<Texture>& texture, const Ref<Material>& material, const Rect& bounds);

    List<Batch> batches; ///< those not in use keep their room
    int usedBatches = 0;
    std::uint32_t layeringVersion = 0;
    List<std::uint32_t> batchedStamps;
};

} // namespace engine
