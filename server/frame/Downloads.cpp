#include "server/frame/Downloads.h"

#include "server/Tables.h"

namespace server {

namespace {

constexpr std::string_view areaList = R"(Table: 1
Dimension: 1, 1, 5
RawData:
Area,Name,PortalUrl,UpdateUrl,DefaultServer
local,"LSPracticeRegion","{0}portal/","",1
)";

constexpr std::string_view areaByTimeZone = R"(Table: 2
Dimension: 2, 1, 3
RawData:
Country,Offset,Area
"",0,local
)";

Result<std::string> areaFile(const ServerState& state, std::string_view path) {
    if (path == "area/AreaVersionServer.txt") return formatText(areaList, state.url);
    if (path == "area/AreaTimeSetting.txt") return std::string(areaByTimeZone);
    if (path == "area/LanguageSetting.txt") return readTableFile("LanguageSetting");
    return Failure{"There is no such file."};
}

std::string toUtf16LittleEndian(std::string_view text) {
    std::string bytes;
    for (const char16_t unit : toUnits(text)) bytes += {static_cast<char>(unit), static_cast<char>(unit >> 8)};
    return bytes;
}

} // namespace

Outgoing download(const ServerState& state, const std::string& path) {
    const std::string file = path.starts_with("assets/") ? state.folders.assets + path.substr(path.find('/'))
                                                         : concat(state.folders.data, "/files/", path);
    const std::string contentType = "application/octet-stream";
    if (staysInsideFolder(path) && fileExists(file)) return {.body = *readFile(file), .contentType = contentType};
    if (staysInsideFolder(path) && path.starts_with("pictures/"))
        if (const Result<std::string> picture = readContentFile("Textures" + path.substr(path.find('/'))))
            return {.body = *picture, .contentType = contentType};
    const Result<std::string> text = areaFile(state, path);
    if (!text) return {.status = 404, .body = text.error(), .contentType = "text/plain"};
    return {.body = toUtf16LittleEndian(*text), .contentType = contentType};
}

} // namespace server
