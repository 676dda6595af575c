/*
 * Answers questions about the machine from SDL, the C library and the environment, and passes
 * clipboard text and web addresses on to the desktop. The facts are gathered at the first call and
 * then shared as one object that callers may change. `Desktop::isUsed` divides the calls that
 * would touch the desktop: without it the clipboard is a string of this process, and an address is
 * only checked, logged and announced.
 */
#include "engine/device/Device.h"

#include "engine/assets/Folders.h"
#include "engine/device/Desktop.h"

#include <SDL.h>

#include <malloc.h>

namespace engine {

namespace {

/// Our drawing needs no more than this, and every driver that runs it offers as much.
constexpr int desktopGraphicsVersion = 0x30000;

std::string ownClipboard;

// LC_ALL overrides LC_MESSAGES, which overrides LANG. A variable that is set but empty counts as
// unset.
std::string_view localeName() {
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* name = std::getenv(variable); name && *name) return name;
    return {};
}

DeviceFacts askMachine() {
    DeviceFacts facts{.memoryMegabytes = SDL_GetSystemRAM(),
                      .processorCount = SDL_GetCPUCount(),
                      .graphicsVersion = desktopGraphicsVersion};
    facts.platform = SDL_GetPlatform();
    facts.model = concat(facts.platform, " desktop");
    // A name such as "C.UTF-8" is refused there, which leaves the defaults: "en" without a
    // country.
    facts.readLocale(localeName());
    return facts;
}

bool isWebOrStoreLink(std::string_view address) {
    const List<std::string> schemes{"http", "https", "market", "itms-apps"};
    const std::size_t schemeEnd = address.find("://");
    return schemeEnd != address.npos && schemes.contains(toLower(address.substr(0, schemeEnd))) &&
           std::ranges::none_of(address, [](unsigned char each) { return each < ' '; });
}

} // namespace

void DeviceFacts::readLocale(std::string_view name) {
    // Cuts off the encoding and the variant first: "zh_Hant_TW.UTF-8" becomes "zh", "Hant" and
    // "TW", of which the first and the last count. An accepted name without a country clears the
    // old one.
    const List<std::string> parts = split(name.substr(0, name.find_first_of(".@")), "_-");
    if (parts[0].size() != 2 && parts[0].size() != 3) return;
    language = toLower(parts[0]);
    country = parts.size() > 1 ? toUpper(parts.back()) : "";
}

DeviceFacts& Device::facts() {
    static DeviceFacts known = askMachine();
    return known;
}

HeapUse Device::heapUse() {
    const auto heap = mallinfo2();
    // Large blocks that malloc maps on their own are counted in `hblkhd` alone, so they are added
    // to both sums. The shift turns bytes into whole megabytes, rounded down.
    return {static_cast<int>((heap.uordblks + heap.hblkhd) >> 20), static_cast<int>((heap.arena + heap.hblkhd) >> 20)};
}

std::string Device::sharedFolder() { return Folders::data + "/shared"; }

std::string Device::clipboard() {
    if (!Desktop::isUsed) return ownClipboard;
    // SDL hands over a copy that the caller must release with `SDL_free`. The returned string is
    // built before that happens.
    const std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
    return text ? text.get() : "";
}

void Device::setClipboard(const std::string& text) {
    if (!Desktop::isUsed) ownClipboard = text;
    else if (SDL_SetClipboardText(text.c_str()) != 0) logWarning("The clipboard took no text: ", SDL_GetError());
}

// True means only that the launch began. If xdg-open ends with an error later, `urlFailed` follows
// for an address that `urlOpened` has already announced.
bool Device::openUrl(const std::string& address) {
    const std::string trimmed(trim(address));
    // An untouched result is a success, so without a desktop a good address still counts as
    // opened.
    Result<> opened;
    if (!isWebOrStoreLink(trimmed)) opened = Failure{"it is no web or store address"};
    else if (Desktop::isUsed)
        opened = Desktop::launch({"xdg-open", trimmed}, {nullptr, [trimmed] { urlFailed(trimmed); }});
    if (!opened) {
        logWarning("\"", address, "\" wasn't opened: ", opened.error());
        urlFailed(trimmed);
        return false;
    }
    logInfo("Opened ", trimmed);
    urlOpened(trimmed);
    return true;
}

} // namespace engine
