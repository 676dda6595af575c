#include "engine/core/Files.h"

#include "engine/core/Format.h"
#include "engine/core/Text.h"

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <filesystem>
#include <unistd.h>

namespace engine {

namespace fs = std::filesystem;

namespace {

Failure fileFailure(const std::string& path, std::error_code error = {errno, std::generic_category()}) {
    return {concat(path, ": ", error.message())};
}

bool writeWhole(const std::string& path, std::string_view bytes) {
    std::FILE* file = std::fopen(path.c_str(), "wb");
    if (!file) return false;
    const bool complete = bytes.empty() || std::fwrite(bytes.data(), 1, bytes.size(), file) == bytes.size();
    return std::fclose(file) == 0 && complete;
}

} // namespace

bool fileExists(const std::string& path) {
    std::error_code ignored;
    return fs::is_regular_file(path, ignored);
}

bool folderExists(const std::string& path) {
    std::error_code ignored;
    return fs::is_directory(path, ignored);
}

Result<std::string> readFile(const std::string& path) {
    std::error_code error;
    const std::uintmax_t size = fs::file_size(path, error);
    if (error) return fileFailure(path, error);
    std::FILE* file = std::fopen(path.c_str(), "rb");
    if (!file) return fileFailure(path);

    std::string bytes(size, '\0');
    bytes.resize(std::fread(bytes.data(), 1, size, file));
    const bool failed = std::ferror(file);
    std::fclose(file);
    if (failed) return fileFailure(path);
    return bytes;
}

Result<> writeFile(const std::string& path, std::string_view bytes) {
    std::error_code ignored; // a folder that can't be made fails the writing below
    fs::create_directories(fs::path(path).parent_path(), ignored);

    const std::string draft = concat(path, ".", gettid(), ".draft");
    if (writeWhole(draft, bytes) && std::rename(draft.c_str(), path.c_str()) == 0) return {};
    const Failure failure = fileFailure(path);
    std::remove(draft.c_str());
    return failure;
}

Result<> removePath(const std::string& path) {
    std::error_code error;
    fs::remove_all(path, error);
    if (error) return fileFailure(path, error);
    return {};
}

List<std::string> listFiles(const std::string& folder) {
    List<std::string> files;
    std::error_code error;
    for (fs::recursive_directory_iterator entry(folder, error), end; entry != end; entry.increment(error))
        if (entry->is_regular_file(error)) files.add(entry->path().lexically_relative(folder).generic_string());
    std::sort(files.begin(), files.end());
    return files;
}

bool staysInsideFolder(std::string_view path) {
    using namespace std::string_view_literals;
    if (path.empty() || path.starts_with('/') || path.find_first_of("\\:\0"sv) != path.npos) return false;
    return !split(path, "/").contains("..");
}

bool isPlainFileName(std::string_view name) {
    return staysInsideFolder(name) && fileNameOf(name) == name && name != ".";
}

std::string_view fileNameOf(std::string_view path) { return path.substr(path.rfind('/') + 1); }

std::string_view withoutExtension(std::string_view path) {
    return containsText(fileNameOf(path), ".") ? path.substr(0, path.rfind('.')) : path;
}

std::string programFolder() {
    std::error_code ignored;
    return fs::read_symlink("/proc/self/exe", ignored).parent_path().string();
}

} // namespace engine
