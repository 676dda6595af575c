#include "engine/widgets/Widget.h"

#include "engine/scene/World.h"
#include "engine/widgets/Layering.h"
#include "engine/widgets/Panel.h"

namespace engine {

DESCRIBE(Widget, ("color", &Self::color, &Self::setColor), ("shader", &Self::shader_), ("material", &Self::material_),
         ("private"), color_, tint_, directPanel_, geometry_, placement_, renderQueue_, isStale_)

void Widget::setColor(Color color) {
    setAlpha(color.a);
    restyle(color_, color.withAlpha(1));
}

void Widget::setDirectPanel(const Ref<Panel>& panel) {
    if (std::exchange(directPanel_, panel) != panel) Layering::markChanged();
}

const WidgetGeometry& Widget::geometry() {
    if (std::exchange(isStale_, false)) {
        geometry_.vertices.clear();
        geometry_.shader.clear();
        placement_.stamp = 0;
        build(geometry_);
        if (!shader_.empty()) geometry_.shader = shader_;
    }
    return geometry_;
}

void Widget::refreshAll() {
    for (const Ref<Widget>& widget : World::all<Widget>(Search::includeInactive)) widget->markReshaped();
}

void Widget::markReshaped() {
    InterfaceElement::markReshaped();
    markRestyled();
}

Ref<InterfaceElement> Widget::findOuter() const {
    if (directPanel_) return directPanel_;
    return InterfaceElement::findOuter();
}

} // namespace engine
