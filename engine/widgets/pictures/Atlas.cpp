#include "engine/widgets/pictures/Atlas.h"

#include "engine/core/Sorting.h"
#include "engine/render/Texture.h"
#include "engine/scene/FrameLoop.h"
#include "engine/widgets/pictures/ShelfPacker.h"

#include <atomic>
#include <future>
#include <thread>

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

/// The outermost pixels once more on every side, so that smooth sampling never reaches a neighbour.
Image withRepeatedEdge(const Image& image) {
    Image larger{image.width + 2, image.height + 2, {}};
    larger.pixels.reserve(std::size_t{4} * larger.width * larger.height);
    const std::size_t rowBytes = std::size_t{4} * image.width;
    for (int y = -1; y <= image.height; ++y) {
        const auto row = std::string_view(image.pixels).substr(std::clamp(y, 0, image.height - 1) * rowBytes, rowBytes);
        larger.pixels.append(row.substr(0, 4)).append(row).append(row.substr(rowBytes - 4));
    }
    return larger;
}

struct PackedSprite {
    std::string name, file;
    Image outline; ///< without pixels, but with room for its edge
    std::optional<ShelfPacker::Place> place;
};

/// Makes the sheet from the sprites' files. The first frame that shows an atlas waits for it, so all cores decode.
Image paintSheet(const ShelfPacker& packer, const List<PackedSprite>& sprites) {
    Image sheet = packer.blankSheet();
    List<std::string> errors;
    errors.resize(sprites.size());
    std::atomic<int> next = 0;
    const auto paint = [&] {
        for (int i = next++; i < sprites.size(); i = next++) {
            const auto& [name, file, outline, place] = sprites[i];
            const Result<Image> image = Image::decode(file);
            if (image) sheet.paste(withRepeatedEdge(*image), place->left, place->top);
            else errors[i] = image.error();
        }
    };
    std::vector<std::future<void>> workers(std::max(std::thread::hardware_concurrency(), 1u));
    for (std::future<void>& worker : workers) worker = std::async(std::launch::async, paint);
    for (std::future<void>& worker : workers) worker.get();

    for (int i = 0; i < sprites.size(); ++i)
        if (!errors[i].empty()) logErrorOnce("The sprite \"", sprites[i].name, "\" can't be read: ", errors[i]);
    return sheet;
}

/// The smallest sheet that holds them all, or else the largest.
ShelfPacker placeSprites(List<PackedSprite>& sprites) {
    sortStably(sprites,
               [](const PackedSprite& a, const PackedSprite& b) { return a.outline.height > b.outline.height; });
    for (int width = smallestAtlasSide, height = smallestAtlasSide;; (width == height ? width : height) *= 2) {
        ShelfPacker packer(width, height, ShelfPacker::Order::highestFirst);
        for (PackedSprite& each : sprites) each.place = packer.take(each.outline.width, each.outline.height);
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
        const Result<Image> outline = bytes ? Image::outline(*bytes) : Failure{bytes.error()};
        if (!outline) logErrorOnce("The sprite \"", spriteName, "\" of ", path, " can't be read: ", outline.error());
        sprite->size = outline ? Vec2(outline->width, outline->height) / outline->density : Vec2();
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
        const Result<std::string> file = readPicture(spriteName);
        const Result<Image> outline = file ? Image::outline(*file) : Failure{file.error()};
        sprite.size = outline ? Vec2(outline->width, outline->height) / outline->density : Vec2();
        if (outline) packed.add({spriteName, *file, Image{outline->width + 2, outline->height + 2, {}}, {}});
        else logErrorOnce("The sprite \"", spriteName, "\" of ", path, " can't be read: ", outline.error());
    }

    ShelfPacker packer = placeSprites(packed);
    packer.trim();
    packed.removeIf([&](const PackedSprite& each) {
        AtlasSprite& sprite = *sprites_.find(each.name);
        if (each.place) {
            sprite.uv = packer.innerUv(*each.place, each.outline);
        } else {
            logError(path, " has no room left for the sprite \"", sprite.name, "\".");
            sprite.size = {};
        }
        return !each.place;
    });
    texture_ = make<Texture>(paintSheet(packer, packed));
    texture_->name = name;
    // The files are a fraction of the sheet's size.
    texture_->setPainter({nullptr, [packer, packed = std::move(packed)] { return paintSheet(packer, packed); }});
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
