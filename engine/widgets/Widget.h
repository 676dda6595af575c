#pragma once
#include "engine/widgets/InterfaceElement.h"
#include "engine/widgets/WidgetGeometry.h"

namespace engine {

class Material;

/// Something that a panel draws; disable the component to hide it alone, without what lies below it.
/// A plain widget draws nothing: it is a rectangle to touch, to anchor to, or to fade a group by.
///
/// A new kind overrides `build`, and sets what `build` reads through `restyle` or `reshape`. Otherwise it goes on
/// showing what it was built from: moving, scrolling and fading a widget only places the old quads anew.
class Widget : public InterfaceElement {
public:
    static constexpr std::string_view plainShader = "UI/Picture";
    static constexpr std::string_view grayShader = "UI/Picture (Gray)";

    /// Its opacity is `alpha`. Channels above 1 count as 1.
    Color color() const noexcept { return color_.withAlpha(alpha()); }
    void setColor(Color color);
    /// Multiplies the colour without replacing it: how a button shows its state.
    void setTint(Color tint) { restyle(tint_, tint); }

    /// Empty for the one that its content asks for.
    const std::string& shader() const noexcept { return shader_; }
    void setShader(std::string_view name) { restyle(shader_, name); }
    /// Draws with this material in place of a shader, and with the widget's texture in place of its main one.
    const Ref<Material>& material() const noexcept { return material_; }
    void setMaterial(const Ref<Material>& material) { restyle(material_, material); }

    /// Has it drawn, clipped and faded by that panel, wherever it stands in the tree.
    void setDirectPanel(const Ref<Panel>& panel);

    /// The render queue in which it was drawn last, so that an effect can follow it; 3000 before that.
    int renderQueue() const noexcept { return renderQueue_; }

    /// Built on demand and kept until something changes.
    const WidgetGeometry& geometry();
    void markRestyled() noexcept { isStale_ = true; }
    /// Has every widget measured and built anew; for a swapped atlas or font.
    static void refreshAll();

protected:
    /// Adds the quads in `drawnColor`, and names their texture.
    virtual void build(WidgetGeometry& /*geometry*/) {}
    /// The colour with the tint. The panel multiplies `finalAlpha` in.
    Color drawnColor() const noexcept {
        return Color{clamp01(color_.r), clamp01(color_.g), clamp01(color_.b), color_.a} * tint_;
    }
    Color tint() const noexcept { return tint_; }

    /// Sets a field on which only the look depends.
    template<class T, class U> void restyle(T& field, const U& value) {
        if (field == value) return;
        field = value;
        markRestyled();
    }
    void markReshaped() override;
    Ref<InterfaceElement> findOuter() const override;

private:
    friend class PanelBatcher;
    static const Type description;

    /// How it stands in its panel's batches.
    struct Placement {
        FlatPose pose;
        Rect ownBounds; ///< of its geometry
        float alpha = 0;
        std::uint32_t poseVersion = 0;
        std::uint32_t stamp = 0; ///< unique to this state of this widget; 0 once its geometry has changed
    };

    Color color_;
    Color tint_;
    std::string shader_;
    Ref<Material> material_;
    Ref<Panel> directPanel_;
    WidgetGeometry geometry_;
    Placement placement_;
    int renderQueue_ = 3000;
    bool isStale_ = true;
};

} // namespace engine
