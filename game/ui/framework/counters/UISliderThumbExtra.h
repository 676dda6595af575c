#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// Keeps its object, such as a spark, beside a slider's thumb.
class UISliderThumbExtra : public Component {
public:
    /// Without a slider, the one on its own object. It follows along the axes on which `side` isn't 0.
    void Initialize(const Ref<Slider>& followed, Vec2 side);

private:
    static const Type description;

    void Follow();

    Ref<Slider> slider;
    Vec2 effectSide;
};
