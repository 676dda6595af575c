#include "engine/widgets/pictures/Picture.h"

#include "engine/render/Texture.h"

namespace engine {

DESCRIBE(Picture, ("texture", &Self::texture_), ("part", &Self::part_))

Vec2 Picture::imageSize() const {
    return texture_ ? texture_->size() * Vec2{std::abs(part_.width), std::abs(part_.height)} : Vec2();
}

void Picture::build(WidgetGeometry& geometry) {
    geometry.texture = texture_;
    addImage(geometry, part_, imageSize());
}

} // namespace engine
