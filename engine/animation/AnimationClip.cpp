/*
 * Interpolates between the two keys around a time, and fills a clip so that its events stay
 * sorted; sampling leaves the track unchanged, as the caller keeps the key hint.
 */
#include "engine/animation/AnimationClip.h"

namespace engine {

DESCRIBE(ClipEvent, time, operation, text, integer, number)
DESCRIBE(AnimationClip, lengthSeconds, wrap, ("private"), trackList, eventList)

Vec4 Track::sample(float time, int& hint) const {
    const Key* const key = keys.begin();
    const int last = keys.size() - 1;
    // These two returns leave a time strictly between the first and the last key, so the search
    // below stops before the last key and the division never meets zero.
    if (time >= key[last].time) return key[last].value;
    if (!(time > key[0].time)) return key[0].value;

    if (time < key[hint].time) hint = 0;
    while (time >= key[hint + 1].time) ++hint;
    const Key &before = key[hint], &after = key[hint + 1];
    if (jumps) return before.value;

    float share = (time - before.time) / (after.time - before.time);
    if (ease != Ease::linear) share = eased(ease, share);
    // A quaternion and its negative are the same rotation; flipping one end takes the shorter arc.
    const bool takesLongWay = channel == Channel::rotation && dot(before.value, after.value) < 0;
    return before.value * (1 - share) + after.value * (takesLongWay ? -share : share);
}

void AnimationClip::addTrack(Track track) {
    if (track.keys.empty()) return;
    lengthSeconds = std::max(lengthSeconds, track.keys.back().time);
    trackList.add(std::move(track));
}

void AnimationClip::addEvent(Ref<ClipEvent> event) {
    int place = eventList.size();
    while (place > 0 && eventList[place - 1]->time > event->time) --place;
    eventList.insert(place, std::move(event));
}

} // namespace engine
