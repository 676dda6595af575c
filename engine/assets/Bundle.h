#pragma once
#include "engine/assets/FileSource.h"

namespace engine {

/// The content of a bundle file, as plain data that a worker thread can make.
///
/// The file is a line "dawnbundle CHECKSUM" (the CRC-32 of all that follows), a line with the main asset's path, a line
/// "SIZE NAME" for each file, an empty line, and then the files' bytes.
struct BundleContent {
    std::string mainAsset; ///< a path without extension; may be empty
    Dictionary<std::string, std::string> files;

    std::string pack() const;
    /// Refuses what is cut off or damaged, and names that lead out of their folder.
    static Result<BundleContent> unpack(std::string_view bytes);
};

std::uint32_t checksumOf(std::string_view bytes);

/// Assets that travel as one file. They are known by their file names alone, and stay valid after the bundle is gone.
class Bundle final : public FileSource {
public:
    explicit Bundle(BundleContent content) : content(std::move(content)) {}
    /// Nothing when there is no such file; a damaged one is logged.
    static Ref<Bundle> open(const std::string& path);

    /// Each call reads the asset anew. What it refers to is looked for in this bundle first.
    Ref<Object> load(std::string_view name, const Type& type = typeOf<Object>());
    Ref<Object> loadMainAsset(const Type& type = typeOf<Object>()) { return load(fileNameOf(content.mainAsset), type); }
    List<Ref<Object>> loadAll();

    bool contains(const std::string& file) const override { return content.files.contains(file); }
    Result<std::string> read(const std::string& file) const override;

private:
    Ref<Object> loadPath(std::string_view path, const Type& type);

    const BundleContent content;
};

} // namespace engine
