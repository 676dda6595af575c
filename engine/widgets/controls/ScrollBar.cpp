#include "engine/widgets/controls/ScrollBar.h"

#include "engine/widgets/Widget.h"

namespace engine {

DESCRIBE(ScrollBar, ("barSize", &Self::barSize_))

namespace {

constexpr float shortestThumb = 24;

} // namespace

void ScrollBar::showPosition(float value, float barSize) {
    barSize_ = clamp01(barSize);
    showValue(value);
}

float ScrollBar::alpha() const {
    const Ref<Widget> own = object().get<Widget>();
    return own ? own->alpha() : 1;
}

void ScrollBar::setAlpha(float alpha) { object().getOrAdd<Widget>()->setAlpha(alpha); }

float ScrollBar::thumbShare() const {
    return std::max(barSize_, shareOf(0, isHorizontal() ? track().width : track().height, shortestThumb));
}

void ScrollBar::show() {
    Slider::show();
    if (const Ref<Widget> bar = thumb ? thumb->get<Widget>() : nullptr)
        bar->setSize(isHorizontal() ? Vec2{track().width * thumbShare(), bar->height()}
                                    : Vec2{bar->width(), track().height * thumbShare()});
}

} // namespace engine
