#pragma once
#include "engine/core/Core.h"

namespace engine {

/// A place that holds content files by relative name, such as "Table/hero.txt": a folder, a bundle.
class FileSource : public Object {
public:
    virtual bool contains(const std::string& file) const = 0;
    virtual Result<std::string> read(const std::string& file) const = 0;
};

/// The files in and below a folder. Names that lead out of it don't exist.
class FolderSource final : public FileSource {
public:
    explicit FolderSource(std::string folder) : folder(std::move(folder)) {}

    bool contains(const std::string& file) const override;
    Result<std::string> read(const std::string& file) const override;

private:
    std::string folder;
};

/// Files held in memory.
class MemorySource final : public FileSource {
public:
    bool contains(const std::string& file) const override { return files.contains(file); }
    Result<std::string> read(const std::string& file) const override;

    Dictionary<std::string, std::string> files;
};

} // namespace engine
