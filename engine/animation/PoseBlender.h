#pragma once
#include "engine/animation/AnimationClip.h"
#include "engine/scene/Scene.h"

namespace engine {

/// Adds up what the clips of one player say about each value, and writes the result into the objects. A value that
/// no playing clip moves is left alone. Internal to the animation layer.
///
/// In each frame the player `add`s its clips, the highest layer first, and then `write`s. A layer gets the share of a
/// value that those above it have left: under an attack of the weight 0.7, the run below it counts with 0.3 of its own
/// weight, and only in the bones that the attack moves. What is left over after the last layer goes to the value's
/// filler: the pose from before any clip, or the one in which a clip found it.
class PoseBlender {
public:
    /// How the tracks of one clip reach their values.
    struct Binding {
        struct Link {
            int slot = -1; ///< none when the track's target is missing
            int keyHint = 0;
        };
        List<Link> links; ///< by track
    };

    /// Finds the tracks' targets below `top`, unless the binding has them already.
    void bind(Binding& binding, const AnimationClip& clip, SceneObject& top);
    /// Where weights add up to less than 1, the rest is what the value was before any clip moved it.
    void fillFromRest();
    /// For the values of this clip the rest is what they are now, so that it fades in without a jump.
    void fillFromCurrent(const Binding& binding);

    /// Higher layers are added first.
    void add(Binding& binding, const AnimationClip& clip, float time, float weight, int layer);
    void write();

private:
    /// One value of one object.
    struct Slot {
        Vec4 read() const;
        void write(Vec4 value) const;
        void add(Vec4 value, float share);

        Ref<SceneObject> object;
        Channel channel;
        Ref<Component> component;
        const Member* member = nullptr;
        Vec4 rest, filler, sum;
        float weight = 0, weightAbove = 0;
        int layer = 0;
        bool touched = false;
    };

    int slotFor(const Track& track, const AnimationClip& clip, SceneObject& top);

    List<Slot> slots;
};

} // namespace engine
