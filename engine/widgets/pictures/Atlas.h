#pragma once
#include "engine/assets/Resources.h"
#include "engine/widgets/pictures/ImageWidget.h"

namespace engine {

struct AtlasSprite {
    std::string name;
    Vec2 size; ///< in units: its pixels by its picture's density
    SliceBorder border;
    Rect uv; ///< its part of the atlas's texture; valid once `Atlas::texture` has been asked for
};

/// Named sprites that share one texture. "<Name>.atlas" has a line `sprite [left top right bottom]` for each, whose
/// picture is "<Name>/<sprite>.png" beside it. The pictures are packed when the texture is first needed.
class Atlas : public Asset {
public:
    /// What a sprite without an atlas shows from.
    static Ref<Atlas> standard();
    static Result<Ref<Object>> read(const AssetFile& file);

    /// nullptr when there is none. Keep no pointer across a change of replacement.
    const AtlasSprite* find(std::string_view sprite);
    /// The same, but a missing sprite is logged once.
    const AtlasSprite* require(std::string_view sprite);
    Ref<Texture> texture();

    /// Empty for the plain one.
    const std::string& shader() const noexcept { return shader_; }
    /// An atlas that shows this one's sprites through another shader, such as `Widget::grayShader`.
    Ref<Atlas> withShader(std::string_view shader);

    const Ref<Atlas>& replacement() const noexcept { return replacement_; }
    /// From now on every sprite of this atlas shows from the other. Nothing, or the atlas itself, ends that.
    void setReplacement(const Ref<Atlas>& other);

private:
    static const Type description;

    Atlas& shown();
    Result<std::string> readPicture(std::string_view sprite) const;
    void pack();

    Dictionary<std::string, AtlasSprite> sprites_;
    Ref<FileSource> source_;
    Ref<Texture> texture_;
    Ref<Atlas> replacement_;
    std::string shader_;
};

} // namespace engine
