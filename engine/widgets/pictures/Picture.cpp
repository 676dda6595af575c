#include "engine/widgets/pictures/Picture.h"

#include "engine/render/Texture.h"

namespace engine {

DESCRIBE(Picture, ("texture", &Self::texture_), ("part", &Self::part_))

Vec2 Picture::imageSize() const {
    if (!texture_) return {};
    return texture_->size() / texture_->density() * Vec2{std::abs(part_.width), std::abs(part_.height)};
}

void Picture::build(WidgetGeometry& geometry) {
    geometry.texture = texture_;
    addImage(geometry, part_, imageSize());
}

} // namespace engine
