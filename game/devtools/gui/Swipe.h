#pragma once
#include "engine/input/Input.h"
#include "game/foundation/CDaemonOf.h"

/// Turns the first finger, or the mouse, into one gesture state a frame for the developer tools. It sees the touches
/// that the game doesn't get, and looks after the frame's updates, so a `drawGui` reads the state of its own frame.
///
/// Positions are pixels from the upper left corner; velocities are pixels a real second, and 90 degrees is down.
class Swipe : public CDaemonOf<Swipe> {
public:
    enum class states {
        none,
        touch_began,
        touch_moved,
        touch_stationary,
        swipe_up,
        swipe_down,
        swipe_left,
        swipe_right,
        touch_ended ///< let go without a swipe, or the frame after one
    };

    bool isTouching() const { return state >= states::touch_began && state <= states::touch_stationary; }
    bool swiped() const { return state >= states::swipe_up && state <= states::swipe_right; }
    Vec2 offset() const { return currentPosition - startPosition; }
    float angle() const { return DegreesOf(averageVelocity); }
    float swipeAngle() const { return DegreesOf(swipeVelocity); }
    double duration() const { return Clocks::unscaled.now() - startTime; }
    /// A map for each finger, in the input's own coordinates; for the console.
    static ValueList GetTouchInfo();

    /// Raised for every new state but `none`.
    Event<void(const Swipe&)> eventHandler;
    states state = states::none;
    Vec2 startPosition, currentPosition, delta;
    /// Of this frame, of the last five, and as it was let go.
    Vec2 velocity, averageVelocity, swipeVelocity;

private:
    static const Type description;

    void whenCreated() override;
    void lateUpdate() override;

    static float DegreesOf(Vec2 direction);
    void Sample(const Touch* touch);
    void Begin();
    states Released();
    states Continued();
    void LogState() const;
    bool OnCommand(const List<std::string>& words);

    double startTime = 0, lastMovedTime = 0;
    List<Vec2> velocities;
    /// Movement is measured from here.
    Vec2 stayPosition;
    /// In inches a second, and in inches.
    float minSwipeSpeed = 2, minMoveDist = 0.1f;
    bool debug = false;
};
