#pragma once
#include "engine/animation/Tween.h"

namespace engine {

/// Fades the panel or widget on its object, and so all below it. On an object with neither it adds a plain widget.
class AlphaTween final : public Tween {
public:
    float from = 1, to = 1;

    float current() const;

private:
    static const Type description;

    void show(float share) override;
};

/// Changes the colour of the widget on its object.
class ColorTween final : public Tween {
public:
    Color from, to;

    Color current() const;

private:
    static const Type description;

    void show(float share) override;
};

/// Changes the size of the widget on its object.
class SizeTween final : public Tween {
public:
    Vec2 from, to;

    Vec2 current() const;

private:
    static const Type description;

    void show(float share) override;
};

} // namespace engine
