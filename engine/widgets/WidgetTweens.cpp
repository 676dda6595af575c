#include "engine/widgets/WidgetTweens.h"

#include "engine/widgets/Panel.h"
#include "engine/widgets/Widget.h"

namespace engine {

DESCRIBE(AlphaTween, from, to)
DESCRIBE(ColorTween, from, to)
DESCRIBE(SizeTween, from, to)

namespace {

Ref<InterfaceElement> fadedElementOn(SceneObject& object) {
    if (const Ref<Panel> panel = object.get<Panel>()) return panel;
    return object.getOrAdd<Widget>();
}

} // namespace

float AlphaTween::current() const { return fadedElementOn(object())->alpha(); }
void AlphaTween::show(float share) { fadedElementOn(object())->setAlpha(mix(from, to, share)); }

Color ColorTween::current() const { return object().getOrAdd<Widget>()->color(); }
void ColorTween::show(float share) { object().getOrAdd<Widget>()->setColor(mix(from, to, share)); }

Vec2 SizeTween::current() const { return object().getOrAdd<Widget>()->size(); }
void SizeTween::show(float share) { object().getOrAdd<Widget>()->setSize(from + (to - from) * share); }

} // namespace engine
