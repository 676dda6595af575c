#pragma once
#include "engine/assets/Asset.h"
#include "engine/assets/FileSource.h"

namespace engine {

/// A file on its way to becoming an asset.
struct AssetFile {
    std::string path; ///< as the asset is asked for: "Textures/Logo"
    std::string file; ///< with its extension, for messages
    std::string bytes;
    const FileSource& source; ///< where it lay, and its companion files do
};

/// Teaches `Resources` to read one type from files. Define one as a constant beside the type's reader:
///
///     const AssetFormat pictureFormat(described<Texture>, {".png", ".jpg"}, readTexture);
struct AssetFormat {
    /// An exception counts as a failure.
    using Reader = Result<Ref<Object>> (*)(const AssetFile& file);

    struct Options {
        /// Its files count only where no other format has one of that path and type. That one can build on them:
        /// while it is being read, its own path leads here.
        bool givesWay;
        /// Makes what shows in place of an asset that a template names in vain.
        Ref<Object> (*makeStandIn)();
    };

    AssetFormat(const Type* const& type, List<std::string> extensions, Reader read, Options options = {});

    const Type* const& type;
    const List<std::string> extensions;
    const Reader read;
    const Options options;
};

/// Assets and templates by path, without the extension. Each is read once and then shared.
/// A file that can't be read is logged with its reason, once, and counts as missing.
///
/// Paths are looked up in the mounted sources: the content folder, downloaded bundles, or files that a test has added.
/// Each layer says which file endings it can read by defining an `AssetFormat`, so this class knows no format itself.
///
///     const Ref<Texture> logo = Resources::load<Texture>("Textures/Logo");
class Resources {
public:
    /// What is mounted later is searched first.
    static void mount(Ref<FileSource> source);
    /// Also forgets what was loaded from it; references handed out stay valid.
    static void unmount(const Ref<FileSource>& source);

    /// Nothing when it is missing, which is logged once.
    template<class T> static Ref<T> load(std::string_view path) { return load(path, typeOf<T>()).template as<T>(); }
    static Ref<Object> load(std::string_view path, const Type& type);
    /// Nothing when it is missing, and no word about it.
    template<class T> static Ref<T> find(std::string_view path) { return find(path, typeOf<T>()).template as<T>(); }
    static Ref<Object> find(std::string_view path, const Type& type);
    /// Looks in one source only, which need not be mounted.
    static Ref<Object> findIn(const Ref<FileSource>& source, std::string_view path, const Type& type);
    /// What shows in place of a missing asset of that type; nothing for most types.
    static Ref<Object> standIn(const Type& type);
    /// The bytes of a file, named with its extension; they aren't kept.
    static Result<std::string> read(const std::string& file);

    /// Forgets an asset, so that it is freed with its last reference and read anew at the next request.
    static void unload(const Object* asset);
    /// Forgets the assets that nobody else refers to.
    static void unloadUnused();
    /// Keeps an asset from `unloadUnused`; for one that has been changed since it was read.
    static void pin(const Ref<Object>& asset);
    /// Unmounts and forgets everything.
    static void clear();
    static List<Ref<Object>> loaded();
};

} // namespace engine
