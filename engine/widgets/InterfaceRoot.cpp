#include "engine/widgets/InterfaceRoot.h"

#include "engine/display/Display.h"
#include "engine/widgets/Panel.h"

namespace engine {

DESCRIBE(InterfaceRoot, ("designHeight", &Self::designHeight, &Self::setDesignHeight))

// An interface camera sees one world unit above its middle and one below.
void InterfaceRoot::setDesignHeight(float height) {
    designHeight_ = std::max(height, 1.f);
    object().setLocalScale(Vec3::one * (2 / designHeight_));
}

float InterfaceRoot::unitsPerPixel() const { return designHeight_ / std::max(Display::height(), 1); }

Vec2 InterfaceRoot::size() const { return {Display::size().x * unitsPerPixel(), designHeight_}; }

void InterfaceRoot::whenCreated() {
    setDesignHeight(designHeight_);
    object().getOrAdd<Panel>();
}

} // namespace engine
