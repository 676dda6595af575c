#include "engine/widgets/pictures/Sprite.h"

#include "engine/render/Texture.h"

namespace engine {

DESCRIBE(Sprite, ("atlas", &Self::atlas_), ("sprite", &Self::sprite, &Self::setSprite), ("private"), sprite_, standIn_)

bool Sprite::showInstead(std::string_view name) {
    restyle(standIn_, name);
    return standIn();
}

const AtlasSprite* Sprite::ownSprite() const {
    const Ref<Atlas> from = sprite_.empty() ? nullptr : atlas();
    return from ? from->require(sprite_) : nullptr;
}

const AtlasSprite* Sprite::standIn() const {
    const Ref<Atlas> from = standIn_.empty() ? nullptr : atlas();
    if (!from) return nullptr;
    return standIn_.starts_with('_') ? from->find(sprite_ + standIn_) : from->require(standIn_);
}

Vec2 Sprite::imageSize() const {
    const AtlasSprite* own = ownSprite();
    return own ? own->size : Vec2();
}

void Sprite::build(WidgetGeometry& geometry) {
    const AtlasSprite* shown = standIn();
    if (!shown) shown = ownSprite();
    if (!shown) return;
    const Ref<Atlas> from = atlas();
    geometry.texture = from->texture();
    geometry.shader = from->shader();
    addImage(geometry, shown->uv, shown->size, shown->border);
}

} // namespace engine
