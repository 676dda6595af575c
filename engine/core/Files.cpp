#include "engine/core/Files.h"

#include "engine/core/Format.h"
#include "engine/core/Text.h"

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <fcntl.h>
#include <filesystem>
#include <unistd.h>

namespace engine {

namespace fs = std::filesystem;

namespace {

Failure fileFailure(const std::string& path, std::error_code error = {errno, std::generic_category()}) {
    return {concat(path, ": ", error.message())};
}

/// A draft is named "FILE.THREAD.draft" after the thread that writes it.
constexpr std::string_view draftEnding = ".draft";

bool isAbandonedDraft(std::string_view file) {
    if (!file.ends_with(draftEnding)) return false;
    file.remove_suffix(draftEnding.size());
    const std::optional<int> writer = parseInt(file.substr(file.rfind('.') + 1));
    return writer && !folderExists(concat("/proc/", *writer));
}

bool writeWhole(const std::string& path, std::string_view bytes, Readers readers) {
    const mode_t mode = readers == Readers::ownerOnly ? 0600 : 0666;
    const int descriptor = open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, mode);
    std::FILE* file = descriptor < 0 ? nullptr : fdopen(descriptor, "wb");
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

Result<> writeFile(const std::string& path, std::string_view bytes, Readers readers) {
    std::error_code ignored; // a folder that can't be made fails the writing below
    fs::create_directories(fs::path(path).parent_path(), ignored);

    const std::string draft = concat(path, ".", gettid(), draftEnding);
    if (writeWhole(draft, bytes, readers) && std::rename(draft.c_str(), path.c_str()) == 0) return {};
    const Failure failure = fileFailure(path);
    std::remove(draft.c_str());
    return failure;
}

void claimFolder(const std::string& folder) {
    std::error_code ignored; // whoever writes there first will report what is wrong with it
    fs::create_directories(folder, ignored);
    if ((fs::status(folder, ignored).permissions() & fs::perms::sticky_bit) != fs::perms::none) return;
    fs::permissions(folder, fs::perms::group_all | fs::perms::others_all, fs::perm_options::remove, ignored);
    for (const std::string& file : listFiles(folder))
        if (isAbandonedDraft(file)) fs::remove(fs::path(folder) / file, ignored);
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
