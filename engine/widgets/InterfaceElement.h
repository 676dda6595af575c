#pragma once
#include "engine/widgets/FlatPose.h"
#include "engine/widgets/layout/Pivot.h"

namespace engine {

class Panel;

/// What panels and widgets share: a rectangle around the object's origin, a depth, and an opacity that reaches
/// everything below. Lengths are interface units, y points up. All of it answers at once, also on an object that has
/// never been active.
class InterfaceElement : public Component {
public:
    /// Measured by the content where it isn't given.
    virtual Vec2 size() const;
    float width() const { return size().x; }
    float height() const { return size().y; }
    void setSize(Vec2 size) { setGivenSize({std::max(size.x, 0.f), std::max(size.y, 0.f)}); }
    void setWidth(float width) { setGivenWidth(std::max(width, 0.f)); }
    void setHeight(float height) { setGivenHeight(std::max(height, 0.f)); }

    /// A length that the content decides; both start so.
    static constexpr float automatic = -1;
    Vec2 givenSize() const noexcept { return givenSize_; }
    void setGivenSize(Vec2 size) { reshape(givenSize_, size); }

    /// The point of the rectangle that lies at the object's origin. Changing it moves the rectangle, not the object.
    Pivot pivot() const noexcept { return pivot_; }
    void setPivot(Pivot pivot) { reshape(pivot_, pivot); }

    /// In the space of its own object.
    virtual Rect localRect() const { return rectAround(pivot_, size()); }
    Rect rectIn(const SceneObject& space) const { return FlatPose::between(object(), space).bounds(localRect()); }
    Rect worldRect() const { return FlatPose::inWorld(object()).bounds(localRect()); }
    /// In pixels, from the bottom left.
    Rect screenRect() const;
    Vec2 screenCenter() const { return screenRect().center(); }
    /// Moves and sizes it to cover a rectangle that is given in its object's present space.
    virtual void cover(const Rect& rect);

    float alpha() const noexcept { return alpha_; }
    void setAlpha(float alpha) noexcept { alpha_ = clamp01(alpha); }
    /// Its own opacity times that of every widget and panel above it.
    float finalAlpha() const;

    /// Higher lies in front: a panel before other panels, a widget before the others of its panel. Of equal depths,
    /// what comes later in the tree lies in front. Until it is set, it is that of the panel or widget above.
    int depth() const;
    void setDepth(int depth);

    /// The nearest panel above; for a widget, one on its own object counts.
    Ref<Panel> panel() const;

    /// Changes whenever any element has come, gone or changed its rectangle: what is measured can be kept until then.
    static std::uint32_t layoutVersion() noexcept;

protected:
    static constexpr int inherited = INT32_MIN;

    /// Sets a field on which the rectangle depends.
    template<class T, class U> void reshape(T& field, const U& value) {
        if (field == value) return;
        field = value;
        markReshaped();
    }
    virtual void markReshaped();

    virtual bool isPanel() const noexcept { return false; }
    virtual Ref<InterfaceElement> findOuter() const;
    /// The element from which it inherits, or nullptr.
    InterfaceElement* outer() const;

    void whenCreated() override;
    void whenEnabled() override;
    void whenDisabled() override;
    void whenReparented() override;
    void whenDestroyed() override;

private:
    static const Type description;

    float givenWidth() const noexcept { return givenSize_.x; }
    float givenHeight() const noexcept { return givenSize_.y; }
    void setGivenWidth(float width) { reshape(givenSize_.x, width); }
    void setGivenHeight(float height) { reshape(givenSize_.y, height); }
    int givenDepth() const noexcept { return depth_; }

    Vec2 givenSize_{automatic, automatic};
    Pivot pivot_ = Pivot::center;
    float alpha_ = 1;
    int depth_ = inherited;
    mutable std::uint32_t outerVersion_ = 0;
    mutable Ref<InterfaceElement> outer_;
};

/// The rectangle around the enabled widgets on and below `content`, in the space of another object. A clipping panel
/// below counts with its clip rectangle. Nothing when there are none.
std::optional<Rect> widgetBounds(const SceneObject& content, const SceneObject& space,
                                 Search search = Search::activeOnly);

} // namespace engine
