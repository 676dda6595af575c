#pragma once
#include "engine/render/DrawList.h"
#include "engine/scene/Component.h"

namespace engine {

/// Base of the components that cameras draw. It shows while it runs, to the cameras that see its object's layer.
///
/// A new kind overrides `submit`, where it hands over meshes with their materials and places, and `worldBounds`, which
/// spares it that call while nobody looks. The order, lights, fog and shadows are not its business. Frames may pass
/// undrawn, and several cameras may look at once: whatever moves or ages does so in `update`, never in `submit`.
///
/// Its materials are shared with whatever else wears them. To change the look of one renderer alone, change
/// `ownMaterial()` or `ownMaterials()`.
class Renderer : public Component {
public:
    /// Those that are running, in no particular order.
    static const List<Renderer*>& running() noexcept;

    /// The first material, or nothing.
    Ref<Material> material() const { return materials.empty() ? nullptr : materials.front(); }
    void setMaterial(Ref<Material> material);
    /// The same materials, after each has been replaced by a copy for this renderer. A copy is made only once.
    const List<Ref<Material>>& ownMaterials();
    Ref<Material> ownMaterial();

    /// A box in the world around all that it draws. Nothing means that it is drawn wherever the camera looks.
    virtual std::optional<Bounds> worldBounds() const { return std::nullopt; }
    /// Whether a running camera has it in view. Frames need not be drawn for this.
    bool isInView() const;

    /// Adds its draws. Called for each camera that sees it, in drawn frames only; it must leave the scene alone.
    virtual void submit(DrawList& list) = 0;

    /// One for each part of its mesh.
    List<Ref<Material>> materials;
    /// Counts before the render queue; higher is drawn later.
    int sortingOrder = 0;
    /// Both also need a shader that does so.
    bool castsShadows = true;
    bool receivesShadows = true;
    /// One of the atmosphere's light maps, or -1.
    int lightMapIndex = -1;
    /// Its place in that map: scale x, scale y, offset x, offset y.
    Vec4 lightMapArea{1, 1, 0, 0};

protected:
    /// Overrides must call these.
    void whenEnabled() override;
    void whenDisabled() override;

    /// The material for a part of the mesh; the magenta one when there is none.
    const Material& materialOfPart(int part) const;

private:
    static const Type description;

    /// Templates give `material` as a path, or as settings in braces.
    Value writtenMaterial() const { return material(); }
    void setWrittenMaterial(const Value& written);

    /// In the list of those that run. Not described, since a tool that wrote it would break that list.
    int placeInRunning = -1;
};

} // namespace engine
