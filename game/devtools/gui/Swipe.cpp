#include "game/devtools/gui/Swipe.h"

#include "engine/devgui/DevGui.h"
#include "game/devtools/console/CommandLine.h"
#include "game/foundation/scene/Screen.h"

#include <numbers>

DESCRIBE_ENUM(Swipe::states, none, touch_began, touch_moved, touch_stationary, swipe_up, swipe_down, swipe_left,
              swipe_right, touch_ended)
DESCRIBE(Swipe, state, startPosition, currentPosition, delta, velocity, averageVelocity, swipeVelocity, GetTouchInfo,
         ("private"), eventHandler, startTime, lastMovedTime, velocities, stayPosition, minSwipeSpeed, minMoveDist,
         debug)

namespace {

void SetThreshold(float& setting, std::string_view name, std::string_view command, const CommandLine::Words& words) {
    if (words.size() != 2) return CommandLine::Log(concat("Usage: ", command, ' ', name));
    setting = valueAs<float>(words[1]);
    CommandLine::Log(concat(name, " = ", setting));
}

} // namespace

void Swipe::whenCreated() {
    DevGui::wake();
    CommandLine::AddHandler({this, &Swipe::OnCommand});
}

float Swipe::DegreesOf(Vec2 direction) {
    return std::atan2(direction.y, direction.x) * 180 / std::numbers::pi_v<float>;
}

void Swipe::lateUpdate() {
    const Touch* touch = DevGui::touches().empty() ? nullptr : &DevGui::touches().front();
    if (!touch && state == states::none) return;
    Sample(touch);

    const states before = state;
    if (touch && touch->phase == Touch::Phase::began) Begin();
    else if (touch && touch->phase == Touch::Phase::ended) state = Released();
    else if (isTouching() && (!touch || touch->isOver())) state = states::touch_ended;
    else state = Continued();

    if (state == before || state == states::none) return;
    if (debug) LogState();
    eventHandler(*this);
}

void Swipe::Sample(const Touch* touch) {
    constexpr int mostSamples = 5;
    const Vec2 position = touch ? Vec2{touch->position.x, Screen::height() - touch->position.y} : currentPosition;
    delta = position - std::exchange(currentPosition, position);
    const float seconds = Clocks::unscaled.delta();
    velocity = velocities.add(seconds > 0 ? delta / seconds : Vec2());
    if (velocities.size() > mostSamples) velocities.removeAt(0);
    averageVelocity = {};
    for (const Vec2 sample : velocities) averageVelocity += sample / velocities.size();
}

void Swipe::Begin() {
    startTime = Clocks::unscaled.now();
    stayPosition = startPosition = currentPosition;
    delta = velocity = averageVelocity = swipeVelocity = {};
    velocities.clear();
    state = states::touch_began;
}

Swipe::states Swipe::Released() {
    // A finger slows down as it lifts: it swipes in its last direction, at the speed that it has had.
    swipeVelocity = velocity == Vec2() ? averageVelocity
                                       : velocity.normalized() * std::max(velocity.length(), averageVelocity.length());
    if (swipeVelocity.length() <= minSwipeSpeed * Screen::logicalDpi()) return states::touch_ended;
    if (std::abs(swipeVelocity.x) > std::abs(swipeVelocity.y))
        return swipeVelocity.x > 0 ? states::swipe_right : states::swipe_left;
    return swipeVelocity.y > 0 ? states::swipe_down : states::swipe_up;
}

Swipe::states Swipe::Continued() {
    constexpr double restSeconds = 0.5;
    const double now = Clocks::unscaled.now();
    if (!isTouching()) return swiped() ? states::touch_ended : states::none;
    if (state != states::touch_moved) {
        lastMovedTime = now;
        const bool hasLeft = distance(currentPosition, stayPosition) > minMoveDist * Screen::logicalDpi();
        return hasLeft ? states::touch_moved : states::touch_stationary;
    }
    if (delta != Vec2()) lastMovedTime = now;
    if (now - lastMovedTime <= restSeconds) return states::touch_moved;
    stayPosition = currentPosition;
    return states::touch_stationary;
}

ValueList Swipe::GetTouchInfo() {
    ValueList fingers;
    for (const Touch& touch : DevGui::touches())
        fingers.add(ValueMap{{"fingerId", touch.id},
                             {"phase", touch.phase},
                             {"position", toValue(touch.position)},
                             {"deltaPosition", toValue(touch.delta)},
                             {"deltaTime", Clocks::unscaled.delta()}});
    return fingers;
}

void Swipe::LogState() const {
    const auto point = [](Vec2 v) { return formatText("({0:N0}, {1:N0})", v.x, v.y); };
    logInfo(formatText("[{0}]  <size=12>sPos:{1}, pos:{2}, d:{3}, vel:{4}, aVel:{5}, swp:{6}, {7:0}°</size>{8}",
                       enumeratorName(state), point(startPosition), point(currentPosition), point(delta),
                       point(velocity), point(averageVelocity), point(swipeVelocity), swipeAngle(),
                       state == states::touch_ended ? "\n" : ""));
}

bool Swipe::OnCommand(const CommandLine::Words& words) {
    const std::string name = toLower(words[0]);
    if (name == "?") {
        CommandLine::Help("swipe", "Switch swipe debug mode on or off.");
        CommandLine::Help("swipespeed", "Set the minimal swipe speed for swipe.");
        CommandLine::Help("swipedist", "Set the minimal move distance for swipe.");
    } else if (name == "swipe") {
        debug = !debug;
        CommandLine::Log(debug ? "swipe debug on" : "swipe debug off");
    } else if (name == "swipespeed") {
        SetThreshold(minSwipeSpeed, "minSwipeSpeed", "SwipeSpeed", words);
    } else if (name == "swipedist") {
        SetThreshold(minMoveDist, "minMoveDist", "SwipeDist", words);
    } else {
        return false;
    }
    return true;
}
