#pragma once
#include "engine/scene/SceneObject.h"

namespace engine {

/// The bookkeeping behind objects and the frame loop: who is at the top, who runs, who is doomed.
/// Internal to the scene layer.
class Stage {
public:
    /// The objects without a parent, in the order in which they came there.
    static inline List<Ref<SceneObject>> roots;
    /// The tops of templates.
    static inline List<Ref<SceneObject>> dormantRoots;

    /// Notes that a component has begun to run.
    static void enlist(Component& component);
    static void startNewComponents();
    static void tick(Component::Tick tick);
    /// Takes the components off a tick's list that no longer run or don't use it.
    static void dropIdle(Component::Tick tick);

    /// Destroys a scene object or component at the end of the frame in which the delay is over.
    static void doom(Ref<Object> victim, float delaySeconds);
    static void destroyDoomed();
    /// Destroys every object and template.
    static void clear();
};

} // namespace engine
