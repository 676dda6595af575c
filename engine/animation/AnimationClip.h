#pragma once
#include "engine/animation/Ease.h"
#include "engine/animation/Timing.h"
#include "engine/assets/Asset.h"

namespace engine {

/// What a track moves. Poses are relative to the parent.
enum class Channel {
    position,
    rotation, ///< keys are unit quaternions
    angles,   ///< the rotation too, keyed in degrees, so that one step may be a full turn
    scale,
    active, ///< the object's own switch: on from 0.5
    field,  ///< a described number, flag, vector or colour of a component
};

/// The keys of one value over time.
struct Track {
    struct Key {
        float time = 0;
        Vec4 value;
    };

    /// The value at a time; the first key holds before it, the last after it. `hint` is the key found last time.
    Vec4 sample(float time, int& hint) const;

    /// A path below the player's object, or the name of any descendant; empty for that object itself.
    std::string target;
    Channel channel = Channel::position;
    /// For `Channel::field`: the component's type and its member.
    std::string component, field;
    /// At least one, by rising time.
    List<Key> keys;
    /// Shapes every step from a key to the next.
    Ease ease = Ease::linear;
    /// Each key holds until the next.
    bool jumps = false;
};

/// A call that a clip makes when it passes a moment: every component of the player's object that has a described
/// operation of that name gets it. The operation takes a `const ClipEvent&`, or nothing.
class ClipEvent final : public Object {
public:
    ClipEvent() = default;
    ClipEvent(float time, std::string operation, std::string text = "", int integer = 0)
        : time(time), operation(std::move(operation)), text(std::move(text)), integer(integer) {}

    float time = 0;
    std::string operation;
    std::string text;
    int integer = 0;
    float number = 0;

private:
    static const Type description;
};

/// A keyframe animation: tracks that say how values run over time, and events at moments of it. It comes from a model
/// or from a ".clip" file (docs/animation.md); one made at run time with only a length carries events.
///
/// A clip knows no time and no object, so that all who play it share it. Each `ClipPlayer` keeps a `ClipState` of it,
/// with the time and the weight, and blends the states of its clips into one pose. The tracks must not change once the
/// clip has played.
class AnimationClip final : public Asset {
public:
    explicit AnimationClip(float lengthSeconds = 0) : lengthSeconds(lengthSeconds) {}

    /// Lengthens the clip to hold the track's last key. A track without keys is dropped.
    void addTrack(Track track);
    /// Events of the same time keep the order in which they were added.
    void addEvent(Ref<ClipEvent> event);

    const List<Track>& tracks() const noexcept { return trackList; }
    const List<Ref<ClipEvent>>& events() const noexcept { return eventList; }

    float lengthSeconds = 0;
    /// What its states begin with.
    Wrap wrap = Wrap::once;

private:
    static const Type description;

    List<Track> trackList;
    List<Ref<ClipEvent>> eventList;
};

} // namespace engine
