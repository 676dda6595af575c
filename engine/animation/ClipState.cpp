/*
 * Keeps one clip's time, weight and event mark. Stepping moves the time and the weight; collecting
 * events then covers the stretch from the mark to the present time and moves the mark up. A jump
 * sets time and mark together, so nothing between is raised, and changes the run counter, by which
 * the player sees that events it still holds are void.
 */
#include "engine/animation/ClipState.h"

namespace engine {

DESCRIBE(ClipState, speed, layer, weight, wrap, ("time", &Self::time, &Self::setTime))

namespace {

constexpr double slack = FrameClock::slackSeconds;
/// A tiny looping clip at a huge speed must not stall the frame.
constexpr int maxLapsPerFrame = 100;

} // namespace

ClipState::ClipState(std::string name, Ref<AnimationClip> clip) : name(std::move(name)), clip(clip), wrap(clip->wrap) {}

void ClipState::setTime(float time) {
    seconds = eventSeconds = time;
    justPlaced = true;
    spent = false;
    ++run;
}

float ClipState::progress() const {
    if (lengthSeconds() <= 0) return 1;
    return std::abs(seconds - lengthSeconds()) <= slack ? 1 : static_cast<float>(seconds / lengthSeconds());
}

void ClipState::begin() {
    if (spent) setTime(0);
    // A stopped clip that plays backward starts at its end; from 0 it would run out at once.
    if (!playing && speed < 0 && seconds == 0) setTime(lengthSeconds());
    playing = true;
}

void ClipState::halt() {
    playing = false;
    weight = weightPerSecond = 0;
    setTime(0);
}

// A repeated call for the same target keeps the running fade. A new rate from the remaining way in
// every frame would keep putting off the end.
void ClipState::fadeTo(float target, float fadeSeconds) {
    if (fadeSeconds <= 0) weight = target;
    else if (target == targetWeight && weightPerSecond > 0) return;
    targetWeight = target;
    weightPerSecond = weight == target ? 0 : std::abs(target - weight) / fadeSeconds;
}

void ClipState::step(float deltaSeconds) {
    seconds += deltaSeconds * speed;
    weight = moveToward(weight, targetWeight, weightPerSecond * deltaSeconds);
    // With no fade running the rate is 0, so a weight set by hand stays.
    if (std::abs(targetWeight - weight) > weightPerSecond * slack) return;
    weight = targetWeight;
    weightPerSecond = 0;
}

bool ClipState::hasRunOut() const {
    return wrap == Wrap::once && (speed < 0 ? seconds <= slack : seconds + slack >= lengthSeconds());
}

void ClipState::takePassedEvents(List<Ref<ClipEvent>>& passed) {
    const double from = std::exchange(eventSeconds, seconds), length = lengthSeconds();
    if (from == seconds && !hasRunOut()) return;
    // After a jump, an event at exactly the start still counts; otherwise the last call has
    // already taken it.
    const double margin = std::exchange(justPlaced, false) ? -slack : slack;
    const List<Ref<ClipEvent>>& events = clip->events();
    if (events.empty()) return;

    const int way = seconds < from ? -1 : 1;
    const bool repeats = length > 0 && (wrap == Wrap::loop || wrap == Wrap::pingPong);
    const int firstLap = repeats ? floorToInt(from / length) : 0;
    const double lastLap = repeats ? std::floor((seconds + way * slack) / length) : 0;
    // Laps beyond the limit are lost, not put off, as the mark has already moved.
    for (int laps = 0; laps < maxLapsPerFrame && laps <= way * (lastLap - firstLap); ++laps) {
        const double lap = double(firstLap) + way * laps;
        const bool mirrored = wrap == Wrap::pingPong && std::fmod(lap, 2) != 0;
        for (int i = 0; i < events.size(); ++i) {
            const Ref<ClipEvent>& event = events[mirrored == (way < 0) ? i : events.size() - 1 - i];
            // The turning points belong to the laps that go forward.
            if (mirrored && (event->time <= 0 || event->time >= length)) continue;
            // Ping-pong with length 2: an event at 0.5 comes at 0.5, then in lap 1 at 2 + 1.5 =
            // 3.5.
            const double moment = lap * length + (mirrored ? length - event->time : event->time);
            if (way * (moment - from) > margin && way * (moment - seconds) <= slack) passed.add(event);
        }
    }
}

} // namespace engine
