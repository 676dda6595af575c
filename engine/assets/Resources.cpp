#include "engine/assets/Resources.h"

namespace engine {

namespace {

/// What has been read from one source, by type and path. An empty entry stands for a broken file.
struct SourceShelf final : Object {
    Ref<FileSource> source;
    Dictionary<std::string, Ref<Object>> assets;
    List<std::string> filesBeingRead;
};

List<Ref<FileSource>> mountedSources;
List<Ref<SourceShelf>> shelves;
List<Ref<Object>> pinnedAssets;

List<const AssetFormat*>& assetFormats() {
    static List<const AssetFormat*> formats;
    return formats;
}

Ref<SourceShelf> shelfOf(const Ref<FileSource>& source) {
    if (const auto* known = shelves.findIf([&](const auto& shelf) { return shelf->source == source; })) return *known;
    shelves.add(make<SourceShelf>())->source = source;
    return shelves.back();
}

Result<Ref<Object>> makeAsset(const FileSource& source, std::string_view path, const std::string& file,
                              const AssetFormat& format) {
    Result<std::string> bytes = source.read(file);
    if (!bytes) return Failure{bytes.error()};
    try {
        return format.read({std::string(path), file, std::move(*bytes), source});
    } catch (const std::exception& fault) {
        return Failure{fault.what()};
    }
}

Ref<Object> readAsset(SourceShelf& shelf, std::string_view path, const std::string& file, const AssetFormat& format) {
    shelf.filesBeingRead.add(file);
    const Result<Ref<Object>> made = makeAsset(*shelf.source, path, file, format);
    shelf.filesBeingRead.removeLast();
    if (!made) {
        logError(file, " can't be read: ", made.error());
        return nullptr;
    }
    if (const Ref<Asset> asset = made->as<Asset>()) {
        asset->name = fileNameOf(path);
        asset->path = path;
    }
    return *made;
}

/// Erasing from a dictionary costs its length, so the rest is copied once instead.
template<class P> int forgetAssetsIf(P matches) {
    int forgotten = 0;
    for (const Ref<SourceShelf>& shelf : List(shelves)) {
        Dictionary<std::string, Ref<Object>> kept;
        for (const auto& [key, asset] : shelf->assets)
            if (!matches(asset)) kept[key] = asset;
        forgotten += shelf->assets.size() - kept.size();
        std::swap(shelf->assets, kept);
    }
    return forgotten;
}

} // namespace

AssetFormat::AssetFormat(const Type* const& type, List<std::string> extensions, Reader read, Options options)
    : type(type), extensions(std::move(extensions)), read(read), options(options) {
    assetFormats().insert(options.givesWay ? assetFormats().size() : 0, this);
}

void Resources::mount(Ref<FileSource> source) { mountedSources.insert(0, std::move(source)); }

void Resources::unmount(const Ref<FileSource>& source) {
    shelves.remove(shelfOf(source));
    mountedSources.remove(source);
}

Ref<Object> Resources::load(std::string_view path, const Type& type) {
    const Ref<Object> asset = find(path, type);
    if (!asset) logErrorOnce("There is no ", type.name, " \"", path, "\".");
    return asset;
}

Ref<Object> Resources::find(std::string_view path, const Type& type) {
    for (const Ref<FileSource>& source : List(mountedSources))
        if (Ref<Object> asset = findIn(source, path, type)) return asset;
    return nullptr;
}

Ref<Object> Resources::findIn(const Ref<FileSource>& source, std::string_view path, const Type& type) {
    const Ref<SourceShelf> shelf = shelfOf(source);
    for (const AssetFormat* format : assetFormats()) {
        if (!format->type->is(type)) continue;
        const std::string key = concat(format->type->name, ":", path);
        if (const Ref<Object>* known = shelf->assets.find(key); known && (*known || !known->bound())) return *known;
        for (const std::string& extension : format->extensions) {
            const std::string file = concat(path, extension);
            if (shelf->filesBeingRead.contains(file) || !source->contains(file)) continue;
            const Ref<Object> asset = readAsset(*shelf, path, file, *format);
            return shelf->assets[key] = asset;
        }
    }
    return nullptr;
}

Ref<Object> Resources::standIn(const Type& type) {
    for (const AssetFormat* format : assetFormats())
        if (format->type == &type && format->options.makeStandIn) return format->options.makeStandIn();
    return nullptr;
}

Result<std::string> Resources::read(const std::string& file) {
    for (const Ref<FileSource>& source : mountedSources)
        if (source->contains(file)) return source->read(file);
    return Failure{concat(file, ": no such file")};
}

void Resources::unload(const Object* asset) {
    forgetAssetsIf([asset](const Ref<Object>& each) { return each.bound() == asset; });
}

// Freeing an asset may leave those unused that it referred to.
void Resources::unloadUnused() {
    while (forgetAssetsIf(
        [](const Ref<Object>& each) { return dynamic_cast<Asset*>(each.get()) && each->useCount() == 1; })) {}
}

void Resources::pin(const Ref<Object>& asset) {
    if (!pinnedAssets.contains(asset)) pinnedAssets.add(asset);
}

void Resources::clear() {
    pinnedAssets.clear();
    shelves.clear();
    mountedSources.clear();
}

List<Ref<Object>> Resources::loaded() {
    List<Ref<Object>> all;
    for (const Ref<SourceShelf>& shelf : shelves) all.append(shelf->assets.values());
    all.removeIf([](const Ref<Object>& asset) { return !asset; });
    return all;
}

} // namespace engine
