#include "engine/display/Image.h"

#include <png.h>
#include <turbojpeg.h>

namespace engine {

namespace {

constexpr int maxImageSide = 8192;
/// A few kilobytes can unpack to any size, so a file's picture may be as large as a 4K screen and no larger.
constexpr std::int64_t mostDecodedPixels = 4096 * 2048;

enum class Extent { outline, whole };

Result<Image> outlineOf(std::int64_t width, std::int64_t height) {
    if (width < 1 || height < 1 || width > maxImageSide || height > maxImageSide)
        return Failure{concat("a picture of ", width, " x ", height, " pixels")};
    return Image{static_cast<int>(width), static_cast<int>(height), {}};
}

void makeRoom(Image& image) { image.pixels.resize(std::size_t{4} * image.width * image.height); }

Result<Image> imageForFile(std::int64_t width, std::int64_t height, Extent extent) {
    if (width * height > mostDecodedPixels) return Failure{concat(width, " x ", height, " pixels are too many")};
    Result<Image> image = outlineOf(width, height);
    if (image && extent == Extent::whole) makeRoom(*image);
    return image;
}

// The chunk is its length in four bytes, "tEXt", the keyword, a zero and the digit. It precedes the pixels.
int densityOfPng(std::string_view bytes) {
    using namespace std::string_view_literals;
    constexpr std::string_view chunk = "\0\0\0\x09tEXtDensity\0"sv;
    const std::string_view head = bytes.substr(0, bytes.find("IDAT"));
    const std::size_t at = head.find(chunk);
    const char digit = at != head.npos && at + chunk.size() < head.size() ? head[at + chunk.size()] : '1';
    return digit >= '1' && digit <= '4' ? digit - '0' : 1;
}

Result<Image> readPng(std::string_view bytes, Extent extent) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&png, bytes.data(), bytes.size())) return Failure{png.message};
    png.format = PNG_FORMAT_RGBA;
    Result<Image> image = imageForFile(png.width, png.height, extent);
    if (image && extent == Extent::whole && !png_image_finish_read(&png, nullptr, image->pixels.data(), 0, nullptr))
        image = Failure{png.message};
    png_image_free(&png);
    if (image) image->density = densityOfPng(bytes);
    return image;
}

Result<Image> readJpeg(std::string_view bytes, Extent extent) {
    const std::unique_ptr<void, int (*)(tjhandle)> decoder(tjInitDecompress(), tjDestroy);
    const auto* data = reinterpret_cast<const unsigned char*>(bytes.data());
    int width = 0, height = 0, sampling = 0, colorSpace = 0;
    if (tjDecompressHeader3(decoder.get(), data, bytes.size(), &width, &height, &sampling, &colorSpace) != 0)
        return Failure{tjGetErrorStr2(decoder.get())};
    Result<Image> image = imageForFile(width, height, extent);
    if (!image || extent == Extent::outline) return image;
    auto* pixels = reinterpret_cast<unsigned char*>(image->pixels.data());
    if (tjDecompress2(decoder.get(), data, bytes.size(), pixels, width, 0, height, TJPF_RGBA, 0) != 0)
        return Failure{tjGetErrorStr2(decoder.get())};
    return image;
}

Result<Image> readPicture(std::string_view bytes, Extent extent) {
    if (bytes.starts_with("\x89PNG")) return readPng(bytes, extent);
    if (bytes.starts_with("\xFF\xD8")) return readJpeg(bytes, extent);
    return Failure{"neither PNG nor JPEG"};
}

std::size_t pixelOffset(const Image& image, int x, int y) {
    if (x < 0 || y < 0 || x >= image.width || y >= image.height)
        throw Fault(concat("Pixel ", x, ", ", y, " is outside the image."));
    return (static_cast<std::size_t>(y) * image.width + x) * 4;
}

} // namespace

Image Image::filled(int width, int height, Color color) {
    Image image = std::move(*outlineOf(width, height));
    makeRoom(image);
    image.set(0, 0, color);
    char* const bytes = image.pixels.data();
    for (std::size_t done = 4, size = image.pixels.size(); done < size; done *= 2)
        std::copy_n(bytes, std::min(done, size - done), bytes + done);
    return image;
}

Result<Image> Image::decode(std::string_view bytes) { return readPicture(bytes, Extent::whole); }
Result<Image> Image::outline(std::string_view bytes) { return readPicture(bytes, Extent::outline); }

std::string Image::encodePng() const {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = width;
    png.height = height;
    png.format = PNG_FORMAT_RGBA;
    png.flags = PNG_IMAGE_FLAG_FAST;
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(png);
    std::string bytes(size, '\0');
    if (!png_image_write_to_memory(&png, bytes.data(), &size, 0, pixels.data(), 0, nullptr)) throw Fault(png.message);
    bytes.resize(size);
    return bytes;
}

Color Image::at(int x, int y) const {
    const auto* pixel = reinterpret_cast<const unsigned char*>(&pixels[pixelOffset(*this, x, y)]);
    return Color::fromBytes(pixel[0], pixel[1], pixel[2], pixel[3]);
}

void Image::set(int x, int y, Color color) {
    std::size_t offset = pixelOffset(*this, x, y);
    for (const float part : {color.r, color.g, color.b, color.a})
        pixels[offset++] = static_cast<char>(roundHalfAway(clamp01(part) * 255));
}

void Image::paste(const Image& patch, int left, int top) {
    if (left < 0 || top < 0 || patch.width > width - left || patch.height > height - top)
        throw Fault("A patch doesn't fit into its image.");
    const std::size_t rowBytes = std::size_t{4} * patch.width;
    for (int y = 0; y < patch.height; ++y)
        patch.pixels.copy(&pixels[pixelOffset(*this, left, top + y)], rowBytes, y * rowBytes);
}

void Image::makeOpaque() {
    for (std::size_t i = 3; i < pixels.size(); i += 4) pixels[i] = '\xFF';
}

void Image::flipRows() {
    const auto row = [this](int y) { return pixels.begin() + static_cast<std::ptrdiff_t>(y) * width * 4; };
    for (int y = 0; y < height / 2; ++y) std::swap_ranges(row(y), row(y + 1), row(height - 1 - y));
}

} // namespace engine
