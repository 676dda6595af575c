#pragma once
#include "engine/scene/Enlisted.h"
#include "engine/widgets/input/Pointer.h"

namespace engine {

class Panel;

/// A rectangle that takes touches, and so keeps them from all behind it. Disable it to let them through.
///
/// It covers the widget on its object, else the clip rectangle of the panel there, else the widgets below, unless it
/// is given a size. It lies at that widget's depth. It can't be touched where it is clipped away, faded out
/// completely, or while that widget is disabled.
class TouchArea : public Enlisted<TouchArea> {
public:
    /// The frontmost one that can be touched at that pixel, or nothing.
    static Ref<TouchArea> at(Vec2 screenPoint, const TouchArea* except = nullptr);

    Rect localRect() const;
    Vec2 size() const { return localRect().size(); }
    /// A size of its own, around `center`.
    void setSize(Vec2 size) noexcept { givenSize_ = size; }
    /// In pixels, from the bottom left.
    Rect screenRect() const;
    Vec2 screenCenter() const { return screenRect().center(); }

    /// It runs and isn't hidden, though it may be covered or clipped away.
    bool isTouchable() const;
    /// A finger on its centre would reach it.
    bool isReachable() const { return at(screenCenter()) == this; }
    /// Another one lies in front of it at that pixel.
    bool isCoveredAt(Vec2 screenPoint) const;

    /// Where the middle of a size of its own lies.
    Vec2 center;
    /// Off, a drag that begins here moves no scroll view or slider above it.
    bool passesDrags = true;

private:
    static const Type description;

    bool contains(Vec2 worldPoint) const;
    bool liesBehind(const TouchArea& other) const;
    Ref<Panel> panel() const;

    Vec2 givenSize_{-1, -1};
};

} // namespace engine
