/*
 * Loads pictures and brings their pixels to the driver when they are first bound. Small files are
 * decoded while loading; large ones keep their file's bytes and a painter that decodes them on
 * demand, perhaps ahead of time on another thread. bind is where it comes together: it makes the
 * storage, uploads the rows marked as stale, drops pixels that the painter can make again, and
 * applies filter and wrap if they differ from what was last applied. setImage and paste only
 * change the pixels here and leave the upload to the next bind.
 */
#include "engine/render/Texture.h"

#include "engine/assets/Resources.h"
#include "engine/display/OpenGl.h"

#include <future>

namespace engine {

DESCRIBE_ENUM(TextureFilter, nearest, smooth, mipmapped)
DESCRIBE_ENUM(TextureWrap, clamp, repeat)
DESCRIBE(Texture, filter, wrap, width, height, ("private"), handle, pixels, painter, preparation, columns, rows,
         staleTop, staleBottom, appliedSampling)

namespace {

constexpr std::size_t bytesPerPixel = 4;
/// Smaller pictures are decoded at once and kept, since models' are read again for each battle.
constexpr int leastLargePixels = 300 * 300;

/// The file of a large picture, which is decoded each time that its pixels are needed.
class PictureFile final : public Object {
public:
    explicit PictureFile(const AssetFile& file) : name(file.file), bytes(file.bytes) {}

    void prepare() {
        if (!decoding.valid()) decoding = std::async(std::launch::async, [this] { return Image::decode(bytes); });
    }

    Image take() {
        // Taking the result empties the future, so a later prepare can start another decoding.
        // Without a prepare, the caller's thread decodes.
        Result<Image> image = decoding.valid() ? decoding.get() : Image::decode(bytes);
        if (image) return std::move(*image);
        logErrorOnce(name, " can't be read: ", image.error());
        // The outline can be taken unchecked, since readTexture has already read it from the same
        // bytes. The magenta image keeps the size that the texture has announced.
        const Image outline = *Image::outline(bytes);
        return Image::filled(outline.width, outline.height, {1, 0, 1});
    }

private:
    const std::string name, bytes;
    // Declared last, so it is destroyed first, and a future from std::async then waits for its
    // thread, which reads `bytes`.
    std::future<Result<Image>> decoding; // ends before the bytes go
};

Result<Ref<Object>> readTexture(const AssetFile& file) {
    Result<Image> outline = Image::outline(file.bytes);
    if (!outline) return Failure{outline.error()};
    Ref<Texture> texture;
    // The area decides: 400 by 225 is 90000 pixels and waits, 299 by 300 is 89700 and is decoded
    // now.
    if (outline->width * outline->height >= leastLargePixels) {
        const auto picture = make<PictureFile>(file);
        texture = make<Texture>(std::move(*outline), Callback<Image()>{picture, &PictureFile::take},
                                Action{picture, &PictureFile::prepare});
    } else {
        Result<Image> image = Image::decode(file.bytes);
        if (!image) return Failure{image.error()};
        texture = make<Texture>(std::move(*image));
    }
    // On a small screen a dense icon is shown at a third of its size or less, where it would glitter.
    if (texture->density() > 1) texture->filter = TextureFilter::mipmapped;
    return Ref<Object>(texture);
}

const AssetFormat textureFormat(described<Texture>, {".png", ".jpg"}, readTexture,
                                {.makeStandIn = []() -> Ref<Object> { return Texture::placeholder(); }});

Ref<Texture> makeCheckerboard() {
    constexpr int squares = 4;
    Image image = Image::filled(squares, squares, Color::black);
    // Even rows colour squares 0 and 2, odd rows 1 and 3.
    for (int y = 0; y < squares; ++y)
        for (int x = y % 2; x < squares; x += 2) image.set(x, y, {1, 0, 1});
    const Ref<Texture> texture = make<Texture>(std::move(image));
    texture->filter = TextureFilter::nearest;
    texture->wrap = TextureWrap::repeat;
    return texture;
}

} // namespace

Texture::Texture(Image image) { setImage(std::move(image)); }

// The size is read from `pixels`, not from the moved `outline`. That relies on `pixels` being
// declared before `columns` and `rows`.
Texture::Texture(Image outline, Callback<Image()> paint, Action prepare)
    : pixels(std::move(outline)), painter(std::move(paint)), preparation(std::move(prepare)), columns(pixels.width),
      rows(pixels.height) {}

Ref<Texture> Texture::loadOrPlaceholder(std::string_view path) {
    const Ref<Texture> texture = Resources::load<Texture>(path);
    return texture ? texture : placeholder();
}

Ref<Texture> Texture::placeholder() {
    // One object serves all callers, so a change to its filter or pixels shows wherever it is
    // used.
    static const Ref<Texture> shared = makeCheckerboard();
    return shared;
}

Ref<Texture> Texture::white() {
    static const Ref<Texture> shared = make<Texture>(Image::filled(1, 1, Color::white));
    return shared;
}

Ref<Texture> Texture::black() {
    static const Ref<Texture> shared = make<Texture>(Image::filled(1, 1, Color::black));
    return shared;
}

const Image& Texture::image() const {
    // What the painter makes stays here until the next bind, which empties it again.
    if (painter && pixels.pixels.empty()) pixels = painter();
    return pixels;
}

void Texture::setPainter(Callback<Image()> paint) { painter = std::move(paint); }

void Texture::prepare() const {
    // Nothing to decode ahead when the pixels are here or the driver already has the texture.
    if (painter && pixels.pixels.empty() && !handle.exists()) preparation.callIfSet();
}

void Texture::setImage(Image image) {
    // Four bytes for each pixel: 2 by 3 needs 24.
    if (image.width < 0 || image.height < 0 || image.pixels.size() != bytesPerPixel * image.width * image.height)
        throw Fault("The pixels of an image don't fit its size.");
    pixels = std::move(image);
    // The old painter would bring back the old image.
    painter = nullptr;
    columns = pixels.width;
    rows = pixels.height;
    staleTop = 0;
    staleBottom = rows;
    // The size may have changed, so the next bind makes new storage.
    handle.release();
}

void Texture::paste(const Image& patch, int left, int top) {
    // Fetches the present pixels while the painter is still there to make them. From then on they
    // are kept here, as nothing else could make the patched image.
    image();
    painter = nullptr;
    pixels.paste(patch, left, top);
    // Widens the stale range to take in the patch: 10 to 20 with a patch of 3 rows at 5 becomes 5
    // to 20. An empty range is 0 to 0, and its 0 mustn't count as a top.
    staleTop = staleTop < staleBottom ? std::min(staleTop, top) : top;
    staleBottom = std::max(staleBottom, top + patch.height);
}

void Texture::bind() const {
    const bool isNew = handle.ensure();
    glBindTexture(GL_TEXTURE_2D, handle.id());
    if (isNew) {
        // Storage given no data has undefined content, so a texture without pixels starts
        // transparent. One with pixels needs no filling, because all its rows are marked as stale
        // below.
        const Image blank = image().pixels.empty() ? Image::filled(columns, rows, Color::clear) : Image();
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, columns, rows, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                     blank.pixels.empty() ? nullptr : blank.pixels.data());
        staleTop = 0;
        // Taken from the image and not from `rows`, so that a texture without an image has nothing
        // to upload.
        staleBottom = pixels.height;
        appliedSampling.reset();
    }
    if (staleTop < staleBottom) uploadStaleRows();
    // Swapping frees the memory, which clearing the string needn't do. The size and density in
    // `pixels` stay.
    if (painter) std::string().swap(pixels.pixels);
    if (appliedSampling != std::pair(filter, wrap)) applySampling();
}

// The driver counts rows from the bottom. They are turned over a band at a time, since an atlas is too large to copy.
void Texture::uploadStaleRows() const {
    constexpr int bandRows = 64;
    const std::size_t rowBytes = bytesPerPixel * columns;
    std::string band;
    for (int top = staleTop; top < staleBottom; top += bandRows) {
        const int bottom = std::min(top + bandRows, staleBottom);
        band.clear();
        for (int row = bottom - 1; row >= top; --row) band.append(pixels.pixels, row * rowBytes, rowBytes);
        // With 100 stale rows of 100, rows 0 to 63 go to the driver's row 36 and up, and rows 64
        // to 99 to row 0 and up.
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, rows - bottom, columns, bottom - top, GL_RGBA, GL_UNSIGNED_BYTE,
                        band.data());
    }
    staleTop = staleBottom = 0;
    // Smaller copies were made from the old rows, so bind must apply the sampling again to renew
    // them.
    appliedSampling.reset();
}

void Texture::applySampling() const {
    const GLint enlarging = filter == TextureFilter::nearest ? GL_NEAREST : GL_LINEAR;
    const bool isMipmapped = filter == TextureFilter::mipmapped;
    if (isMipmapped) glGenerateMipmap(GL_TEXTURE_2D);
    // A dense picture takes the smaller copy only when that needn't be enlarged.
    if (pixels.density > 1) glTexParameterf(GL_TEXTURE_2D, GL_TEXTURE_LOD_BIAS, -0.5f);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, enlarging);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, isMipmapped ? GL_LINEAR_MIPMAP_NEAREST : enlarging);
    for (const GLenum axis : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glTexParameteri(GL_TEXTURE_2D, axis, wrap == TextureWrap::repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE);
    appliedSampling = {filter, wrap};
}

} // namespace engine
