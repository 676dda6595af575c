#pragma once
#include "engine/core/List.h"
#include "engine/core/Result.h"

#include <string_view>

// Files on the device. These are safe on worker threads; a failure names the path.
namespace engine {

bool fileExists(const std::string& path);
bool folderExists(const std::string& path);
Result<std::string> readFile(const std::string& path);
enum class Readers { anyone, ownerOnly };
/// Creates missing folders. Killed half-way, it leaves the old content or the new, never a mixture.
Result<> writeFile(const std::string& path, std::string_view bytes, Readers readers = Readers::anyone);
/// Readies a program's data folder: creates it, shuts other users out, and clears away the drafts of files whose
/// writer was killed. A folder that is there for all users, such as /tmp, is left as it is.
void claimFolder(const std::string& folder);
/// Removes a file, or a folder with all in it. What isn't there counts as removed.
Result<> removePath(const std::string& path);
/// The files in and below `folder`, relative to it and sorted.
List<std::string> listFiles(const std::string& folder);

/// True for a relative path that can't leave the folder it is joined to. Check every name that comes from outside.
bool staysInsideFolder(std::string_view path);
/// The same for a name that may have no folders in it at all.
bool isPlainFileName(std::string_view name);
/// "UI/Shop.tree" gives "Shop.tree".
std::string_view fileNameOf(std::string_view path);
/// "UI/Shop.tree" gives "UI/Shop".
std::string_view withoutExtension(std::string_view path);
/// The folder of the running program.
std::string programFolder();

} // namespace engine
