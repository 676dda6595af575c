#pragma once
#include "engine/widgets/input/Pointer.h"
#include "engine/widgets/layout/Pivot.h"

namespace engine {

class Panel;
class ScrollBar;

enum class ScrollMovement { vertical, horizontal, free };

/// Scrolls the content of the clipping panel on its object; its object's local position is the scroll position.
///
/// A drag anywhere in the clip rectangle moves it, also one that begins on a button. Let go, it glides on and
/// springs back into its bounds. Disabled, it takes no drags, but code can still move it.
class ScrollView : public Component, public DragReceiver {
public:
    /// The one on its object; added when missing.
    Ref<Panel> panel() const;
    /// Around its enabled widgets, in its own space.
    Rect contentBounds() const;
    bool movesHorizontally() const noexcept { return movement != ScrollMovement::vertical; }
    bool movesVertically() const noexcept { return movement != ScrollMovement::horizontal; }
    /// Whether the content is larger than the view in a direction in which it moves.
    bool overflows() const;

    /// Stops, and lays the content's `contentPivot` on the view's.
    void scrollToStart();
    /// Stops, and goes to a place between the left or top end (0) and the right or bottom end (1).
    void setScrollAmount(Vec2 amount);
    /// Goes to that local position at once, whatever the bounds.
    void moveTo(Vec3 localPosition);
    /// Stops, and goes just far enough to show the widgets of an object of its content.
    void reveal(const SceneObject& item);
    /// Lets it spring back into its bounds, as after a drag; for content that has become smaller.
    void settle();
    /// Ends its momentum, and the way of a `SpringMover` on its object.
    void stop();
    /// They follow by themselves late in each frame; this does it now.
    void updateScrollBars();

    bool isDragged() const noexcept { return isDragged_; }
    /// From any move until `onStopped`.
    bool isMoving() const noexcept { return isMoving_ && isRunning(); }

    ScrollMovement movement = ScrollMovement::vertical;
    /// Off, it goes on beyond the content: for lists that add rows as they come into view.
    bool staysInBounds = true;
    Pivot contentPivot = Pivot::topLeft;
    /// They show its position, move it, and are hidden while the content fits.
    Ref<ScrollBar> verticalBar, horizontalBar;
    Event<void()> onDragStarted, onDragFinished;
    /// Raised when it has come to rest after any move.
    Event<void()> onStopped;

protected:
    void whenCreated() override;
    void whenStarted() override;
    void whenDisabled() override;

    void whenTouchedWithin() override { velocity_ = {}; }
    bool beginDrag(const Pointer& pointer) override;
    void continueDrag(const Pointer& pointer) override;
    void endDrag() override;
    bool turnWheel(float notches) override;

private:
    static const Type description;

    void lateUpdate() override;
    void glide(float seconds);
    void followBars();
    /// The clip rectangle without its soft edges.
    Rect view() const;
    Vec2 alongMovement(Vec2 shift) const;
    /// The shift that brings the content back into its bounds.
    Vec2 wayBack() const;
    bool hasRoomToMove() const;
    bool isSprung() const;
    void moveBy(Vec2 shift);

    Vec2 velocity_;     ///< in units a second
    Vec2 draggedShift_; ///< in this frame
    Vec2 barsOffset_;   ///< the clip offset that the bars show
    std::uint32_t barsVersion_ = 0;
    bool isDragged_ = false, isGliding_ = false, isMoving_ = false;
};

} // namespace engine
