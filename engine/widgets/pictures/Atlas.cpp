#include "engine/widgets/pictures/Atlas.h"

#include "engine/core/Sorting.h"
#include "engine/render/Texture.h"
#include "engine/scene/FrameLoop.h"
#include "engine/widgets/pictures/ShelfPacker.h"

namespace engine {

DESCRIBE(Atlas, ("private"), sprites_, source_, texture_, replacement_, shader_)

namespace {

constexpr int smallestAtlasSide = 128, largestAtlasSide = 4096;
/// The size of a sprite whose picture nobody has looked at yet.
constexpr Vec2 unknownSize{-1, -1};

Ref<Atlas> standardAtlas;
const FrameHook forgetStandardAtlas(FramePhase::shutdown, [] { standardAtlas = nullptr; });
const AssetFormat atlasFormat(described<Atlas>, {".atlas"}, Atlas::read,
                              {.makeStandIn = []() -> Ref<Object> { return make<Atlas>(); }});

std::optional<SliceBorder> borderIn(const List<std::string>& words) {
    if (words.size() == 1) return SliceBorder();
    if (words.size() != 5) return std::nullopt;
    float widths[4];
    for (int i = 0; i < 4; ++i) widths[i] = parseInt(words[i + 1]).value_or(-1);
    if (std::ranges::min(widths) < 0) return std::nullopt;
    return SliceBorder{widths[0], widths[1], widths[2], widths[3]};
}

/// From the file's header, so that layout needs no decoding.
Result<Vec2> sizeOfPng(std::string_view bytes) {
    constexpr std::size_t widthAt = 16, heightAt = 20;
    if (bytes.size() < heightAt + 4 || bytes.substr(1, 3) != "PNG") return Failure{"it is no PNG file"};
    const auto numberAt = [&](std::size_t at) {
        float number = 0;
        for (const unsigned char byte : bytes.substr(at, 4)) number = number * 256 + byte;
        return number;
    };
    return Vec2{numberAt(widthAt), numberAt(heightAt)} / Image::densityOfPng(bytes);
}

/// The outermost pixels once more on every side, so that smooth sampling never reaches a neighbour.
Image withRepeatedEdge(const Image& image) {
    Image larger{image.width + 2, image.height + 2, {}};
    const std::size_t rowBytes = std::size_t{4} * image.width;
    for (int y = -1; y <= image.height; ++y) {
        const auto row = std::string_view(image.pixels).substr(std::clamp(y, 0, image.height - 1) * rowBytes, rowBytes);
        larger.pixels.append(row.substr(0, 4)).append(row).append(row.substr(rowBytes - 4));
    }
    return larger;
}

struct PackedSprite {
    AtlasSprite* sprite;
    Image image;
    std::string file;
    std::optional<ShelfPacker::Place> place;
};

/// Makes the sheet anew from the sprites' files, which are a fraction of its size.
Callback<Image()> painterOf(const ShelfPacker& packer, List<PackedSprite> packed) {
    for (PackedSprite& each : packed) std::string().swap(each.image.pixels);
    return {nullptr, [packer, packed = std::move(packed)] {
                const Ref<Texture> sheet = make<Texture>(packer.blankSheet());
                for (const PackedSprite& each : packed)
                    if (each.place)
                        sheet->paste(withRepeatedEdge(*Image::decode(each.file)), each.place->left, each.place->top);
                return sheet->image();
            }};
}

/// The smallest sheet that holds them all, or else the largest.
ShelfPacker placeSprites(List<PackedSprite>& sprites) {
    sortStably(sprites, [](const PackedSprite& a, const PackedSprite& b) { return a.image.height > b.image.height; });
    for (int width = smallestAtlasSide, height = smallestAtlasSide;; (width == height ? width : height) *= 2) {
        ShelfPacker packer(width, height);
        for (PackedSprite& each : sprites) each.place = packer.take(each.image.width, each.image.height);
        const bool holdsAll = !sprites.findIf([](const PackedSprite& each) { return !each.place; });
        if (holdsAll || height == largestAtlasSide) return packer;
    }
}

} // namespace

Ref<Atlas> Atlas::standard() {
    if (!standardAtlas) standardAtlas = Resources::load<Atlas>("Atlas/Common");
    return standardAtlas;
}

Result<Ref<Object>> Atlas::read(const AssetFile& file) {
    const Ref<Atlas> atlas = make<Atlas>();
    atlas->source_ = const_cast<FileSource*>(&file.source);
    const List<std::string> lines = split(file.bytes, "\n");
    for (int i = 0; i < lines.size(); ++i) {
        const List<std::string> words = split(lines[i].substr(0, lines[i].find('#')), " \t\r", EmptyPieces::drop);
        if (words.empty()) continue;
        const std::optional<SliceBorder> border = borderIn(words);
        if (!border) logError(file.file, " line ", i + 1, ": a border is four numbers: left, top, right, bottom.");
        atlas->sprites_[words[0]] = {words[0], unknownSize, border.value_or(SliceBorder()), {}};
    }
    return Ref<Object>(atlas);
}

Atlas& Atlas::shown() { return replacement_ ? replacement_->shown() : *this; }

Result<std::string> Atlas::readPicture(std::string_view sprite) const {
    return source_->read(concat(path, "/", sprite, ".png"));
}

const AtlasSprite* Atlas::find(std::string_view spriteName) {
    if (replacement_) return replacement_->find(spriteName);
    AtlasSprite* sprite = sprites_.find(spriteName);
    if (sprite && sprite->size == unknownSize) {
        const Result<std::string> bytes = readPicture(spriteName);
        const Result<Vec2> size = bytes ? sizeOfPng(*bytes) : Failure{bytes.error()};
        if (!size) logErrorOnce("The sprite \"", spriteName, "\" of ", path, " can't be read: ", size.error());
        sprite->size = size ? *size : Vec2();
    }
    return sprite;
}

const AtlasSprite* Atlas::require(std::string_view spriteName) {
    const AtlasSprite* sprite = find(spriteName);
    // An atlas without a file stands in for a missing one, which has been named.
    if (!sprite && shown().source_) logErrorOnce("There is no sprite \"", spriteName, "\" in ", shown().path, ".");
    return sprite;
}

Ref<Texture> Atlas::texture() {
    if (replacement_) return replacement_->texture();
    if (!texture_) pack();
    return texture_;
}

void Atlas::pack() {
    List<PackedSprite> packed;
    for (auto& [spriteName, sprite] : sprites_) {
        const Result<std::string> bytes = readPicture(spriteName);
        const Result<Image> image = bytes ? Image::decode(*bytes) : Failure{bytes.error()};
        sprite.size = image ? Vec2(image->width, image->height) / image->density : Vec2();
        if (image) packed.add({&sprite, withRepeatedEdge(*image), *bytes, {}});
        else logErrorOnce("The sprite \"", spriteName, "\" of ", path, " can't be read: ", image.error());
    }

    ShelfPacker packer = placeSprites(packed);
    packer.trim();
    texture_ = make<Texture>(packer.blankSheet());
    texture_->name = name;
    for (const auto& [sprite, image, file, place] : packed) {
        if (place) {
            texture_->paste(image, place->left, place->top);
            sprite->uv = packer.innerUv(*place, image);
        } else {
            logError(path, " has no room left for the sprite \"", sprite->name, "\".");
            sprite->size = {};
        }
    }
    texture_->setPainter(painterOf(packer, std::move(packed)));
}

Ref<Atlas> Atlas::withShader(std::string_view shader) {
    const Ref<Atlas> variant = make<Atlas>();
    variant->name = name;
    variant->replacement_ = this;
    variant->shader_ = shader;
    return variant;
}

void Atlas::setReplacement(const Ref<Atlas>& other) {
    const Ref<Atlas> wanted = other == this ? nullptr : other;
    for (Ref<Atlas> link = wanted; link; link = link->replacement_)
        if (link->replacement_ == this) return logError(path, " and ", other->path, " can't replace each other.");
    if (std::exchange(replacement_, wanted) != wanted) Widget::refreshAll();
}

} // namespace engine
