#pragma once
#include "engine/animation/ClipState.h"
#include "engine/scene/FrameLoop.h"

namespace engine {

/// The clips that make way for one that begins.
enum class Replacing { sameLayer, allLayers };

/// Plays named clips on its object and the objects below it, seen or not. In every frame, between the updates and the
/// late updates, it moves its clips on, writes the pose and then raises the events that were passed. Root motion is a
/// track like any other: the caller reads the bone.
///
/// Disabling the player holds its clips where they are; switching its object off stops them.
class ClipPlayer final : public Component {
public:
    /// What a template or a model brings along; each has a state under its own name.
    List<Ref<AnimationClip>> clips;
    /// The name of the clip that `play()` plays; the first clip when it is empty.
    std::string defaultClip;
    /// Plays the default clip whenever the player begins to run with nothing playing.
    bool playsAutomatically = false;
    TimeSource clock = TimeSource::game;

    /// Replaces a state of that name. Copies of the object don't get it.
    Ref<ClipState> addClip(const Ref<AnimationClip>& clip, std::string_view name);
    /// Nothing when there is no such clip.
    Ref<ClipState> state(std::string_view name);
    Ref<ClipState> defaultState();
    /// In the order of adding.
    const List<Ref<ClipState>>& states();

    /// Plays a clip at full weight. One that is playing goes on where it is. An unknown name is logged, changes nothing
    /// and gives nothing.
    Ref<ClipState> play(std::string_view name, Replacing replacing = Replacing::sameLayer);
    Ref<ClipState> play();
    /// The same, while the others fade out and then stop.
    Ref<ClipState> crossFade(std::string_view name, float fadeSeconds = 0.3f,
                             Replacing replacing = Replacing::sameLayer);
    /// Plays a clip beside the others, and moves its weight to `weight`. At 0 it stops.
    Ref<ClipState> blend(std::string_view name, float weight, float fadeSeconds = 0);
    /// Stops and rewinds. The pose stays, and events that haven't been raised are dropped.
    void stop(std::string_view name);
    void stop();

    bool isPlaying() const noexcept { return !playing.empty(); }
    bool isPlaying(std::string_view name) const;

    /// Writes the pose of this moment now instead of later in the frame.
    void sample();

protected:
    void whenEnabled() override;
    void whenDisabled() override;

private:
    static const Type description;
    static const FrameHook stepHook;

    static void stepAll();
    void step(float deltaSeconds);
    void raiseEventsOf(ClipState& state);
    void retireIfOver(ClipState& state);
    Ref<ClipState> begin(std::string_view name);
    float weightOfLayer(int layer) const;

    List<Ref<ClipState>> stateList;
    List<Ref<ClipState>> playing; ///< higher layers first, as of the last sampling
    PoseBlender blender;
    int adoptedClips = 0; ///< how many of `clips` have their state
    bool listed = false;
};

} // namespace engine
