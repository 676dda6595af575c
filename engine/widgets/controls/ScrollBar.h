#pragma once
#include "engine/widgets/controls/Slider.h"

namespace engine {

/// A slider whose thumb, a widget, is as long as the visible share of some content.
class ScrollBar : public Slider {
public:
    float barSize() const noexcept { return barSize_; }
    /// Sets both without raising `onChange`: how the content tells where it is.
    void showPosition(float value, float barSize);

    /// That of the widget on its object, and so of the thumb below.
    float alpha() const;
    void setAlpha(float alpha);

    bool isNavigable() const override { return false; }

protected:
    float thumbShare() const override;
    void show() override;

private:
    static const Type description;

    float barSize_ = 1;
};

} // namespace engine
