#include "game/ui/framework/counters/UISliderThumbExtra.h"

#include "engine/widgets/controls/Slider.h"

DESCRIBE(UISliderThumbExtra, ("private"), slider, effectSide)

void UISliderThumbExtra::Initialize(const Ref<Slider>& followed, Vec2 side) {
    slider = followed ? followed : object().get<Slider>();
    effectSide = side;
    slider->onChange.addOnce({this, &UISliderThumbExtra::Follow});
}

void UISliderThumbExtra::Follow() {
    if (!slider) return;
    const Vec3 own = object().localPosition(), thumb = slider->thumb->localPosition();
    object().setLocalPosition({effectSide.x != 0 ? thumb.x : own.x, effectSide.y != 0 ? thumb.y : own.y, own.z});
}
