#pragma once
#include "engine/scene/Scene.h"

namespace engine {

/// Lets a chain of bones trail behind the body and swing out: a cape, a plait, a tail. It works on top of the clips.
///
/// The tip of each bone is a weight on a spring, which pulls it to where the clips would have it; the bone is then
/// turned to point at its weight. The chain runs from `root` through each first child. Nothing collides.
class SpringBones final : public Component {
public:
    /// The first bone that swings; the component's own object unless it is given.
    Ref<SceneObject> root;
    /// Where the last bone ends, in its own space.
    Vec3 tip{0, -0.5f, 0};
    /// The spring's pull for each unit that the weight is out of place, in units a second squared.
    float stiffness = 60;
    /// The speed falls by about this share in a second.
    float damping = 8;
    /// Downwards in the world, in units a second squared.
    float gravity = 0;
    /// How far a bone may turn from its pose.
    float limitDegrees = 60;

protected:
    void whenEnabled() override;
    void whenDisabled() override { restorePose(); }

private:
    struct Joint {
        Ref<SceneObject> bone;
        Vec3 tip;
        Vec3 weight, velocity; ///< in the world
        Quat posed, swung;     ///< the local rotation before and after the last swing
    };

    static const Type description;

    void update() override { restorePose(); }
    void lateUpdate() override;
    void restorePose();
    void swing(Joint& joint, float seconds) const;

    List<Joint> joints;
};

} // namespace engine
