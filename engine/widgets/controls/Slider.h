#pragma once
#include "engine/widgets/controls/Control.h"

namespace engine {

class ImageWidget;

enum class SliderDirection { right, left, up, down };

/// A value from 0 to 1 that is shown by a fill and a thumb, along the widget on its own object.
/// Without `interactive` it is a progress bar.
class Slider : public Control, public DragReceiver {
public:
    float value() const noexcept { return value_; }
    void setValue(float value);

    bool nudge(Vec2 direction) override;

    /// Raised after every change, by the player or by code.
    Event<void()> onChange;
    /// Raised when the player lets go of it.
    Event<void()> onDragFinished;
    /// Gets the value as its fill, in its own fill shape.
    Ref<ImageWidget> fill;
    /// Moved along the track. It may be a button of its own.
    Ref<SceneObject> thumb;
    /// The way in which the value grows.
    SliderDirection direction = SliderDirection::right;
    /// How many values it can take; any below 2.
    int steps = 0;
    bool interactive = true;

protected:
    /// The thumb's length as a share of the track: its centre keeps half of that from either end.
    virtual float thumbShare() const { return 0; }
    virtual void show();
    /// Sets the value without telling anyone.
    void showValue(float value);
    Rect track() const;
    bool isHorizontal() const noexcept {
        return direction == SliderDirection::right || direction == SliderDirection::left;
    }

    void whenCreated() override;
    void whenEnabled() override;
    void whenPressed(bool isDown, const Pointer& pointer) override;
    bool beginDrag(const Pointer& pointer) override;
    void continueDrag(const Pointer& pointer) override;
    void endDrag() override;

private:
    static const Type description;

    void lateUpdate() override;
    /// Where the thumb's centre lies at 0 and at 1.
    std::pair<Vec2, Vec2> travel() const;
    /// Not limited to 0 and 1.
    float valueAt(Vec2 point) const;

    float value_ = 0;
    float grip_ = 0; ///< the value less that under the pointer
    Rect shownTrack_;
    bool isHeld_ = false;
};

} // namespace engine
