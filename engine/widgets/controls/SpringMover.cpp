/*
 * Moves its object a share of the remaining way in each update, through the scroll view or
 * clipping panel if there is one, until it is near enough to snap to the target.
 */
#include "engine/widgets/controls/SpringMover.h"

#include "engine/widgets/Panel.h"
#include "engine/widgets/controls/ScrollView.h"

namespace engine {

DESCRIBE(SpringMover, target, strength, onFinished)

namespace {

constexpr float arrivalDistance = 0.25f;

} // namespace

Ref<SpringMover> SpringMover::send(SceneObject& object, Vec3 target, float strength) {
    const Ref<SpringMover> mover = object.getOrAdd<SpringMover>();
    mover->target = target;
    mover->strength = strength;
    mover->setEnabled(true);
    return mover;
}

void SpringMover::update() {
    const Vec3 next = mix(object().localPosition(), target, 1 - std::exp(-strength * Clocks::unscaled.delta()));
    const bool arrives = distance(next, target) <= arrivalDistance;
    // The shrinking steps alone would approach the target without a clear end.
    const Vec3 place = arrives ? target : next;
    // Disabled before onFinished, so that a handler can send it off again.
    if (arrives) setEnabled(false);

    if (const Ref<ScrollView> view = object().get<ScrollView>()) view->moveTo(place);
    else if (const Ref<Panel> panel = object().get<Panel>(); panel && panel->clips()) panel->scrollTo(place);
    else object().setLocalPosition(place);
    if (arrives) onFinished();
}

} // namespace engine
