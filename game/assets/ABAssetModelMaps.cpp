/*
 * Downloads, parses and holds the three maps that all models share: the bundle of an asset, and
 * the version and size of a bundle. A downloaded text replaces the held map only when all of it
 * could be parsed, and the callback then hears an empty error. The list of expired bundles needs
 * all three maps. The text of the accepted version map is kept for saving, and the copy saved
 * earlier is read back when a version map arrives.
 */
#include "engine/assets/BundleCache.h"
#include "engine/assets/Folders.h"
#include "game/assets/ABAssetModel.h"
#include "game/assets/GUtAssetBundleLoader.h"
#include "game/assets/GUtFileLoaderWww.h"
#include "game/data/CommonData.h"

namespace {

// A map without a value has not arrived, which Initialized tells apart from one that arrived
// without entries.
struct BundleMaps {
    std::optional<ABAssetModel::NameMap> assets;
    std::optional<ABAssetModel::VersionTable> versions;
    std::optional<ABAssetModel::SizeTable> sizes;
    // The text as it was downloaded, so that the saved copy has the same line layout and can go
    // through the same parser.
    std::string LocalCacheVersionMapText;
} bundleMaps;

template<class Map> const Map& OrEmpty(const std::optional<Map>& map) {
    // Static, so that the reference handed out stays valid; there is one for each type of map.
    static const Map none{};
    return map ? *map : none;
}

std::string SavedVersionMapPath() { return Folders::data + "/bundleTable.txt"; }

/// Reads every `lineStep`th line as a name, a tab and what `parse` takes.
template<class V, class F>
Result<Dictionary<std::string, V>> ParseRecords(std::string_view text, int lineStep, F parse) {
    Dictionary<std::string, V> records;
    // A CRLF must become one separator first, because the split takes either character as a line
    // end. Otherwise an empty piece would follow each line and a step of 2 would land on the lines
    // meant to be skipped.
    const List<std::string> lines = split(replaceAll(text, "\r\n", "\n"), "\r\n");
    for (int i = 0; i < lines.size(); i += lineStep) {
        if (lines[i].empty()) continue;
        const List<std::string> fields = split(lines[i], "\t");
        const std::optional<V> value = fields.size() > 1 ? parse(fields[1]) : std::nullopt;
        // One bad line, or a name that occurs twice, rejects the whole map. Lines are numbered
        // from 1 in the message, skipped ones included; fields after the second are ignored.
        if (!value || !isPlainFileName(fields[0]) || !records.tryAdd(fields[0], *value))
            return Failure{concat("Line ", i + 1, " of the map is malformed.")};
    }
    return records;
}

/// `store` takes the text, and answers whether it was a map.
void DownloadMap(const std::string& fileName, Result<> (*store)(const std::string& text),
                 ABAssetModel::FnOnDownloaded callback) {
    // Copies what it captures, as it runs when the transfer has ended. The text is parsed only
    // after a transfer without error, and an empty error stands for success.
    const auto finish = [=](GLib::GUtFileLoaderBase& loader, const std::string& transferError) {
        const std::string error = transferError.empty() ? store(*loader.Context()).error() : transferError;
        if (!error.empty()) logWarning(loader.WorkingDirectory(), "/", fileName, " ", error);
        callback.callIfSet(error);
    };
    const auto loader = make<GLib::GUtFileLoaderWww>();
    loader->SetWorkingDirectory(ABAssetModel::DefaultBaseURL);
    loader->Load(fileName, {nullptr, finish}, true);
}

template<class Map> Result<> StoreMap(const Result<Map>& parsed, std::optional<Map>& place) {
    if (!parsed) return Failure{parsed.error()};
    // Reached only with a parsed map, so a failure leaves the former one in place.
    place = *parsed;
    return {};
}

} // namespace

void ABAssetModel::DownloadAssetBundleMap(const std::string& fileName, FnOnDownloaded callback) {
    // Captures nothing, because DownloadMap takes a plain function pointer; the map's place is
    // reached through bundleMaps.
    const auto store = [](const std::string& text) { return StoreMap(ParseAssetMapText(text), bundleMaps.assets); };
    DownloadMap(fileName, store, std::move(callback));
}

void ABAssetModel::DownloadVersionMap(const std::string& fileName, FnOnDownloaded callback) {
    const auto store = [](const std::string& text) {
        const Result<> stored = StoreMap(ParseVersionMapText(text), bundleMaps.versions);
        if (!stored) return stored;
        bundleMaps.LocalCacheVersionMapText = text;
        // Reads the copy on the device, not the text just stored. Until SynchronizeVersionMap
        // overwrites that copy, it holds the versions saved last, which can be compared with the
        // new ones.
        LocalVersionMap = PostProcessVersionMapToLocal();
        return stored;
    };
    DownloadMap(fileName, store, std::move(callback));
}

void ABAssetModel::DownloadSizeMap(const std::string& fileName, FnOnDownloaded callback) {
    const auto store = [](const std::string& text) {
        const Result<> stored = StoreMap(ParseSizeMapText(text), bundleMaps.sizes);
        if (!stored) return stored;
        // Summed from zero, or a repeated download would add to the former total.
        TotalSize = 0;
        for (const auto& bundle : SizeMap()) TotalSize += bundle.value;
        return stored;
    };
    DownloadMap(fileName, store, std::move(callback));
}

// Leaves the sizes as they are, so Initialized still answers false if no size map has arrived.
void ABAssetModel::Initialize(NameMap assetToBundleMap, VersionTable versionMap) {
    bundleMaps.assets = std::move(assetToBundleMap);
    bundleMaps.versions = std::move(versionMap);
}

bool ABAssetModel::Initialized() { return bundleMaps.assets && bundleMaps.versions && bundleMaps.sizes; }
const ABAssetModel::NameMap& ABAssetModel::AssetToBundleMap() { return OrEmpty(bundleMaps.assets); }
const ABAssetModel::VersionTable& ABAssetModel::VersionMap() { return OrEmpty(bundleMaps.versions); }
const ABAssetModel::SizeTable& ABAssetModel::SizeMap() { return OrEmpty(bundleMaps.sizes); }

bool ABAssetModel::LookupBundleName(std::string_view assetName, std::string& bundleName) {
    // The output is overwritten in any case and is empty when the answer is false.
    bundleName = AssetToBundleMap().valueOr(assetName);
    return !bundleName.empty();
}

List<std::string> ABAssetModel::GetExpiredAssets() {
    if (!Initialized() || !IsCachingReady()) {
        logWarning(Initialized() ? "Caching is Not Ready!" : "Asset and Version Map is Not Ready!");
        return {};
    }
    Dictionary<std::string, bool> seen;
    List<std::string> expired;
    for (const auto& [asset, bundleName] : AssetToBundleMap()) {
        const int* version = VersionMap().find(bundleName);
        // Bundles without a listed version are passed over. Many assets can lie in one bundle, so
        // the cache is asked only at its first occurrence: three assets of one bundle give one
        // question and at most one entry.
        if (!version || !seen.tryAdd(bundleName, true)) continue;
        // The cache is asked by the loader's file name for the bundle, while the result lists the
        // bundle's own name.
        if (!BundleCache::shared().holds(GLib::GUtAssetBundleLoader::FileNameOf(bundleName), *version))
            expired.add(bundleName);
    }
    logInfo("ExpiredAssets : ", join(expired, ", "));
    return expired;
}

bool ABAssetModel::IsCachingReady() { return BundleCache::shared().isReady(); }

void ABAssetModel::SynchronizeVersionMap() {
    const Result<> written = writeFile(SavedVersionMapPath(), bundleMaps.LocalCacheVersionMapText);
    if (!written) logError("The bundle versions can't be saved: ", written.error());
}

bool ABAssetModel::IsVersionCached(std::string_view bundleName, int version) {
    const int* saved = LocalVersionMap.find(bundleName);
    // Goes by the saved version map and doesn't look into the download cache. A newer saved
    // version counts as well: 7 satisfies a request for 5.
    return saved && *saved >= version;
}

Result<ABAssetModel::NameMap> ABAssetModel::ParseAssetMapText(std::string_view text) {
    return ParseRecords<std::string>(text, 1, [](const std::string& bundleName) {
        // An empty bundle name is accepted and means that the asset lies in no bundle.
        return bundleName.empty() || isPlainFileName(bundleName) ? std::optional(bundleName) : std::nullopt;
    });
}

// Each record is followed by a line that isn't read.
Result<ABAssetModel::VersionTable> ABAssetModel::ParseVersionMapText(std::string_view text) {
    return ParseRecords<int>(text, 2, parseInt);
}

Result<ABAssetModel::SizeTable> ABAssetModel::ParseSizeMapText(std::string_view text) {
    // No sum of sizes can overflow below this.
    static constexpr std::int64_t largestBundle = std::int64_t(1) << 40;
    return ParseRecords<std::int64_t>(text, 1, [](const std::string& field) {
        const std::optional<std::int64_t> size = parseInteger(field);
        // An optional without a value compares as less than any number, so a field that is no
        // integer fails the first test just like a negative size.
        return size >= 0 && size <= largestBundle ? size : std::nullopt;
    });
}

// Takes the map by value, so the entries are erased from a copy and the held map keeps them.
ABAssetModel::NameMap ABAssetModel::ParseAssetMapText_ExceptTable(NameMap source) {
    for (const GUtTable* table : TheTables().DefaultAssetBundleTables())
        if (source.erase(table->m_sPath)) logInfo("Delete key: ", table->m_sPath);
    return source;
}

ABAssetModel::VersionTable ABAssetModel::PostProcessVersionMapToLocal() {
    const Result<std::string> text = readFile(SavedVersionMapPath());
    // A missing copy is no error and simply means that no versions are known; a malformed one is
    // logged and gives an empty table too.
    if (!text) return {};
    const Result<VersionTable> saved = ParseVersionMapText(*text);
    if (!saved) logWarning(SavedVersionMapPath(), ": ", saved.error());
    return saved ? *saved : VersionTable();
}

std::string ABAssetModel::MergePath(std::string_view path, std::string_view fileName) {
    // No separator is put in, so the path must bring its own: "a/" and "b" give "a/b". Without a
    // file name the result is empty, not the bare folder.
    return fileName.empty() ? "" : concat(path, fileName);
}

std::string ABAssetModel::GetLastFolderName(std::string_view path) {
    // Empty pieces are dropped, so a separator at the end doesn't matter: "a/b/" and "a/b" both
    // give "b". A path that ends in a file name gives that name.
    const List<std::string> pieces = split(path, "/\\", EmptyPieces::drop);
    return pieces.empty() ? "" : pieces.back();
}
