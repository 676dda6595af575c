/*
 * Packs files into one block of bytes with a checksum, unpacks and checks such a block, and serves
 * assets from it. Bundle::open reads a file and hands it to unpack; load and loadAll choose
 * entries by their names and go through loadPath, which leaves the decoding to Resources.
 */
#include "engine/assets/Bundle.h"

#include "engine/assets/Resources.h"

#include <zlib.h>

namespace engine {

namespace {

constexpr std::string_view bundleMark = "dawnbundle ";

// Cuts the first line off the text and returns it without its line break. A last line may lack the
// break, hence the min: "abc" loses 3 characters, not 4. Empty text gives an empty line.
std::string_view takeLine(std::string_view& text) {
    const std::string_view line = text.substr(0, text.find('\n'));
    text.remove_prefix(std::min(line.size() + 1, text.size()));
    return line;
}

} // namespace

std::uint32_t checksumOf(std::string_view bytes) {
    return crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size());
}

std::string BundleContent::pack() const {
    std::string body = mainAsset + "\n";
    for (const auto& [name, bytes] : files) body += concat(bytes.size(), " ", name, "\n");
    body += "\n";
    // The bytes carry no names, so they must follow in the same order as the list above.
    for (const auto& file : files) body += file.value;
    return concat(bundleMark, checksumOf(body), "\n", body);
}

Result<BundleContent> BundleContent::unpack(std::string_view bytes) {
    const std::string_view head = takeLine(bytes);
    if (!head.starts_with(bundleMark)) return Failure{"The file is no bundle."};
    // The first line is already cut off, so the sum covers just what pack summed. A number that
    // can't be read equals no checksum and is refused too.
    if (parseInteger(head.substr(bundleMark.size())) != checksumOf(bytes))
        return Failure{"The bundle is damaged or incomplete."};

    BundleContent content{std::string(takeLine(bytes))};
    List<std::string_view> listing;
    // The loop stops after it has added the empty line that closes the list, and removeLast drops
    // that one again. Input without such a line ends it as well, because takeLine then runs into
    // empty text.
    while (!listing.add(takeLine(bytes)).empty()) {}
    listing.removeLast();
    for (const std::string_view line : listing) {
        const std::size_t blank = line.find(' ');
        const std::int64_t size = parseInteger(line.substr(0, blank)).value_or(-1);
        // Without a blank, npos + 1 wraps to 0, so this substr is still valid and the test below
        // can refuse the line.
        const std::string_view name = line.substr(blank + 1);
        // The size is measured against what is left, as each file is cut off the front: with 6
        // bytes and sizes 3 and 4, the second finds only 3 and fails.
        if (blank == line.npos || size < 0 || size > std::ssize(bytes))
            return Failure{"The bundle's list doesn't match its content."};
        if (!staysInsideFolder(name)) return Failure{concat("The bundle holds the forbidden name ", name, ".")};
        content.files[name] = bytes.substr(0, size);
        bytes.remove_prefix(size);
    }
    return content;
}

Ref<Bundle> Bundle::open(const std::string& path) {
    if (!fileExists(path)) return nullptr;
    const Result<std::string> bytes = readFile(path);
    Result<BundleContent> content = bytes ? BundleContent::unpack(*bytes) : Failure{bytes.error()};
    if (content) return make<Bundle>(std::move(*content));
    logError(path, " can't be opened: ", content.error());
    return nullptr;
}

// Folder and extension don't count: "Table/hero.txt" is found as "hero". The first entry with that
// name decides, even if it gives no asset of the wanted type.
Ref<Object> Bundle::load(std::string_view name, const Type& type) {
    for (const auto& file : content.files)
        if (const std::string_view path = withoutExtension(file.key); fileNameOf(path) == name)
            return loadPath(path, type);
    return nullptr;
}

List<Ref<Object>> Bundle::loadAll() {
    List<Ref<Object>> assets;
    for (const auto& file : content.files)
        if (const Ref<Object> asset = loadPath(withoutExtension(file.key), typeOf<Object>())) assets.add(asset);
    return assets;
}

Result<std::string> Bundle::read(const std::string& file) const {
    if (const std::string* bytes = content.files.find(file)) return *bytes;
    return Failure{concat(file, ": not in the bundle")};
}

Ref<Object> Bundle::loadPath(std::string_view path, const Type& type) {
    // Mounted only for the length of the load, so that assets this one refers to are found here
    // too, and later loads elsewhere don't see the bundle.
    Resources::mount(this);
    const Ref<Object> asset = Resources::findIn(this, path, type);
    Resources::unmount(this);
    return asset;
}

} // namespace engine
