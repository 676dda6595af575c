#include "engine/render/Texture.h"

#include "engine/assets/Resources.h"
#include "engine/display/OpenGl.h"

namespace engine {

DESCRIBE_ENUM(TextureFilter, nearest, smooth, mipmapped)
DESCRIBE_ENUM(TextureWrap, clamp, repeat)
DESCRIBE(Texture, filter, wrap, width, height, ("private"), handle, pixels, painter, columns, rows, staleTop,
         staleBottom, appliedSampling)

namespace {

constexpr std::size_t bytesPerPixel = 4;
/// Smaller pictures are kept, since models' are read again for each battle.
constexpr std::size_t leastDroppedBytes = bytesPerPixel * 300 * 300;

Result<Ref<Object>> readTexture(const AssetFile& file) {
    Result<Image> image = Image::decode(file.bytes);
    if (!image) return Failure{image.error()};
    const bool isLarge = image->pixels.size() >= leastDroppedBytes;
    const Ref<Texture> texture = make<Texture>(std::move(*image));
    if (isLarge)
        texture->setPainter({nullptr, [bytes = std::string(file.bytes)] { return std::move(*Image::decode(bytes)); }});
    // On a small screen a dense icon is shown at a third of its size or less, where it would glitter.
    if (texture->density() > 1) texture->filter = TextureFilter::mipmapped;
    return Ref<Object>(texture);
}

const AssetFormat textureFormat(described<Texture>, {".png", ".jpg"}, readTexture,
                                {.makeStandIn = []() -> Ref<Object> { return Texture::placeholder(); }});

Ref<Texture> makeCheckerboard() {
    constexpr int squares = 4;
    Image image = Image::filled(squares, squares, Color::black);
    for (int y = 0; y < squares; ++y)
        for (int x = y % 2; x < squares; x += 2) image.set(x, y, {1, 0, 1});
    const Ref<Texture> texture = make<Texture>(std::move(image));
    texture->filter = TextureFilter::nearest;
    texture->wrap = TextureWrap::repeat;
    return texture;
}

} // namespace

Texture::Texture(Image image) { setImage(std::move(image)); }

Ref<Texture> Texture::loadOrPlaceholder(std::string_view path) {
    const Ref<Texture> texture = Resources::load<Texture>(path);
    return texture ? texture : placeholder();
}

Ref<Texture> Texture::placeholder() {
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
    if (painter && pixels.pixels.empty()) pixels = painter();
    return pixels;
}

void Texture::setPainter(Callback<Image()> paint) { painter = std::move(paint); }

void Texture::setImage(Image image) {
    if (image.width < 0 || image.height < 0 || image.pixels.size() != bytesPerPixel * image.width * image.height)
        throw Fault("The pixels of an image don't fit its size.");
    pixels = std::move(image);
    painter = nullptr;
    columns = pixels.width;
    rows = pixels.height;
    staleTop = 0;
    staleBottom = rows;
    handle.release();
}

void Texture::paste(const Image& patch, int left, int top) {
    if (left < 0 || top < 0 || patch.width > pixels.width - left || patch.height > pixels.height - top)
        throw Fault(concat("A patch doesn't fit into the texture \"", name, "\"."));
    image();
    painter = nullptr;
    const std::size_t rowBytes = bytesPerPixel * patch.width;
    for (int y = 0; y < patch.height; ++y)
        patch.pixels.copy(&pixels.pixels[bytesPerPixel * ((top + y) * columns + left)], rowBytes, y * rowBytes);
    staleTop = staleTop < staleBottom ? std::min(staleTop, top) : top;
    staleBottom = std::max(staleBottom, top + patch.height);
}

void Texture::bind() const {
    const bool isNew = handle.ensure();
    glBindTexture(GL_TEXTURE_2D, handle.id());
    if (isNew) {
        const Image blank = image().pixels.empty() ? Image::filled(columns, rows, Color::clear) : Image();
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, columns, rows, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                     blank.pixels.empty() ? nullptr : blank.pixels.data());
        staleTop = 0;
        staleBottom = pixels.height;
        appliedSampling.reset();
    }
    if (staleTop < staleBottom) uploadStaleRows();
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
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, rows - bottom, columns, bottom - top, GL_RGBA, GL_UNSIGNED_BYTE,
                        band.data());
    }
    staleTop = staleBottom = 0;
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
