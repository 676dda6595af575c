#pragma once
#include "engine/scene/SceneObject.h"
#include "engine/widgets/layout/Pivot.h"

namespace engine {

/// Base of the components that tie their object to the screen or to another object. They act when they are enabled,
/// and then whenever the target or their settings have changed; in between, code is free to move the object.
class AnchorBase : public Component {
public:
    /// Acts now, whether or not anything has changed.
    void apply();

    /// The rectangle of its widget or clipping panel counts, else its origin. Without a target, or with a panel that
    /// doesn't clip, the screen counts.
    Ref<SceneObject> target;
    /// Off, it acts only when it is enabled.
    bool follows = true;

protected:
    /// What it takes from the target's rectangle; both lie in the space of the object's parent.
    virtual Rect wantedPlace(const Rect& targetRect) const = 0;
    virtual void takePlace(const Rect& place) = 0;
    /// For a place that can't be taken in this frame.
    void tryAgain() noexcept { takenPlace_.reset(); }

    void whenEnabled() override { apply(); }

private:
    static const Type description;

    void lateUpdate() override;
    void follow();
    std::optional<Rect> targetRect() const;

    std::optional<Rect> takenPlace_;
};

/// Keeps its object's origin at one of the target's nine points.
class Anchor : public AnchorBase {
public:
    Pivot side = Pivot::center;
    Vec2 offset;
    /// In shares of the target's size.
    Vec2 relativeOffset;

protected:
    Rect wantedPlace(const Rect& targetRect) const override;
    void takePlace(const Rect& place) override;

private:
    static const Type description;
};

/// Keeps the four edges of its object's widget, or of its panel's clip rectangle, at those of the target.
class EdgeAnchors : public AnchorBase {
public:
    /// Added to each edge; right and up are positive.
    float left = 0, bottom = 0, right = 0, top = 0;
    /// The points of the target at which its bottom left and top right corners lie: a bar along the top has
    /// `low=topLeft` and a negative `bottom`.
    Pivot low = Pivot::bottomLeft, high = Pivot::topRight;

protected:
    Rect wantedPlace(const Rect& targetRect) const override;
    void takePlace(const Rect& place) override;

private:
    static const Type description;
};

} // namespace engine
