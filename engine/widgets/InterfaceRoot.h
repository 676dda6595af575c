#pragma once
#include "engine/scene/SceneObject.h"

namespace engine {

/// The top of an interface. It scales its object so that `designHeight` units fill the screen's height at every
/// resolution; the origin is the middle of the screen. It brings a panel when the template gives it none.
class InterfaceRoot : public Component {
public:
    float designHeight() const noexcept { return designHeight_; }
    void setDesignHeight(float height);
    float unitsPerPixel() const;
    /// The screen's size in units.
    Vec2 size() const;

protected:
    void whenCreated() override;

private:
    static const Type description;

    float designHeight_ = 640;
};

} // namespace engine
