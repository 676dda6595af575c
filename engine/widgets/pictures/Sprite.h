#pragma once
#include "engine/widgets/pictures/Atlas.h"

namespace engine {

/// Shows a sprite of an atlas. The empty name shows nothing; so does a missing sprite, which is logged once.
class Sprite : public ImageWidget {
public:
    const std::string& sprite() const noexcept { return sprite_; }
    void setSprite(std::string_view name) { reshape(sprite_, name); }
    /// The standard atlas until another is set.
    Ref<Atlas> atlas() const { return atlas_ ? atlas_ : Atlas::standard(); }
    void setAtlas(const Ref<Atlas>& atlas) { reshape(atlas_, atlas); }

    /// Shows another sprite for the time being, as a button does for its states; the empty name ends that. A name that
    /// begins with "_" is appended to the sprite's own. False when the atlas lacks it: then its own stays on show.
    bool showInstead(std::string_view name);

    Vec2 imageSize() const override;

protected:
    void build(WidgetGeometry& geometry) override;

private:
    static const Type description;

    const AtlasSprite* ownSprite() const;
    const AtlasSprite* standIn() const;

    Ref<Atlas> atlas_;
    std::string sprite_;
    std::string standIn_;
};

} // namespace engine
