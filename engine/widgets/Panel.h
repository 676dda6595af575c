#pragma once
#include "engine/widgets/InterfaceElement.h"

namespace engine {

class PanelBatcher;
class Widget;

/// A layer of the interface: draws the widgets below it, down to the next panels, in as few batches as it can.
/// With a size it clips them, and the panels below it too. Disabled, it hides all that and lets touches through.
///
/// Panels don't interleave: all widgets of one lie behind or before all those of another, whatever their own depths. So
/// a window has a panel, and within it only what scrolls, or must lie in front of all the rest, needs one of its own.
/// Each that shows anything costs a draw or more.
class Panel : public InterfaceElement {
public:
    /// The panel on that object or above it; one is added at the top of the tree when there is none.
    static Ref<Panel> governing(SceneObject& object);

    bool clips() const noexcept { return givenSize().x >= 0 && givenSize().y >= 0; }
    /// The clip rectangle without the offset.
    Rect clipRegion() const;
    void setClipRegion(const Rect& region);
    /// Scrolling moves the object one way and this the other, so that the clip rectangle stays in place.
    Vec2 clipOffset() const noexcept { return clipOffset_; }
    void setClipOffset(Vec2 offset);
    /// Moves the object, and with it the content, but not the clip rectangle.
    void scrollTo(Vec3 localPosition);
    /// Whether neither it nor a panel above clips that point away.
    bool letsThrough(Vec2 worldPoint) const;

    /// Orders it among renderers, and for touches, before depth does. Until it is set, it is that of the panel above.
    int sortingOrder() const;
    void setSortingOrder(int order) noexcept { sortingOrder_ = order; }
    /// The render queue of its first batch.
    int renderQueue() const noexcept { return renderQueue_; }
    /// How many batches it was last drawn in.
    int batchCount() const;

    /// It runs, as all panels above it do.
    bool isShown() const;

    /// The clip rectangle with the offset.
    Rect localRect() const override { return shifted(clipRegion(), clipOffset_); }
    void cover(const Rect& rect) override { setClipRegion(shifted(rect, -clipOffset_)); }

    /// The width over which content fades out at the clip rectangle's left and right, and at its top and bottom.
    Vec2 softness;
    /// Raised whenever the clip offset has changed, that is on every step of scrolling.
    Event<void()> onClipMoved;

protected:
    bool isPanel() const noexcept override { return true; }
    void whenEnabled() override;
    void whenDisabled() override;

private:
    friend class Layering;
    friend class PanelBatcher;
    static const Type description;

    Vec2 clipShift_; ///< where the pivot of the clip region lies
    Vec2 clipOffset_;
    int sortingOrder_ = inherited;
    int renderQueue_ = 3000;
    List<Ref<Widget>> widgets_; ///< from back to front
    Ref<PanelBatcher> batcher_;
};

} // namespace engine
