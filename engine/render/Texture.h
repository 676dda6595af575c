#pragma once
#include "engine/assets/Asset.h"
#include "engine/display/Image.h"
#include "engine/render/gpu/GpuHandle.h"

namespace engine {

enum class TextureFilter {
    nearest,
    smooth,
    mipmapped, ///< smooth also when shown much smaller than it is
};
enum class TextureWrap { clamp, repeat };

/// A picture that can be drawn with: a ".png" or ".jpg" file, or one made at run time.
///
/// Its pixels reach the graphics driver when it is first drawn, so it works without a display. A large file is decoded
/// only then, and no copy of its pixels is kept here.
/// Texture coordinates run from (0, 0) at the picture's lower left corner to (1, 1) at its upper right.
class Texture : public Asset {
public:
    explicit Texture(Image image = {});
    /// One whose pixels are made when they are needed: `outline` has none yet, and `paint` answers the whole image.
    Texture(Image outline, Callback<Image()> paint, Action prepare);

    /// A missing or broken picture is logged, and `placeholder` stands in for it.
    static Ref<Texture> loadOrPlaceholder(std::string_view path);
    /// Magenta and black squares.
    static Ref<Texture> placeholder();
    static Ref<Texture> white();
    static Ref<Texture> black();

    int width() const noexcept { return columns; }
    int height() const noexcept { return rows; }
    Vec2 size() const noexcept { return Vec2(columns, rows); }
    int density() const noexcept { return pixels.density; }
    const Image& image() const;
    void setImage(Image image);
    /// `paint` answers the present image once more, whenever its pixels are needed again. A change of the image ends
    /// that.
    void setPainter(Callback<Image()> paint);
    /// Says that it is about to be drawn. Its file is then decoded on another thread, beside those of others.
    void prepare() const;
    /// Copies `patch` in, with its upper left corner that many pixels from the picture's. It must fit. Only the rows
    /// that it touches go to the driver again, which suits a growing atlas.
    void paste(const Image& patch, int left, int top);

    /// Makes it the driver's current texture. For the painter.
    void bind() const;

    TextureFilter filter = TextureFilter::smooth;
    TextureWrap wrap = TextureWrap::clamp;

protected:
    /// A texture that only the driver has pixels of.
    Texture(int width, int height) : columns(width), rows(height) {}

    mutable GpuHandle handle{GpuHandle::Kind::texture};

private:
    static const Type description;

    void uploadStaleRows() const;
    void applySampling() const;

    /// Without its bytes while only the driver has them.
    mutable Image pixels;
    Callback<Image()> painter;
    Action preparation;
    int columns = 0, rows = 0;
    mutable int staleTop = 0, staleBottom = 0;
    mutable std::optional<std::pair<TextureFilter, TextureWrap>> appliedSampling;
};

} // namespace engine
