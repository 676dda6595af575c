#pragma once
#include "engine/core/Core.h"

namespace engine {

/// What a device tells about itself.
struct DeviceFacts {
    /// The operating system's name, such as "Linux" or "Android".
    std::string platform;
    std::string model = "Desktop";
    /// The version of the installed package, where the system has packages.
    std::string appVersion;
    /// "zh" and "CN"; the country may be empty.
    std::string language = "en", country;
    int memoryMegabytes = 0;
    int processorCount = 1;
    /// The OpenGL ES version that it is good for: the major number in the upper 16 bits.
    int graphicsVersion = 0;

    /// Takes language and country from a locale's name, such as "zh_CN.UTF-8". Other names change nothing.
    void readLocale(std::string_view name);
};

/// How much of the memory that the program has taken from the system is in use.
struct HeapUse {
    int usedMegabytes = 0, reservedMegabytes = 0;
};

/// The machine that the game runs on.
class Device {
public:
    /// Asked once. Tests change them to be another device.
    static DeviceFacts& facts();
    static const std::string& model() { return facts().model; }
    static const std::string& platform() { return facts().platform; }
    static bool isAndroid() { return platform() == "Android"; }
    static bool isIPhone() { return model().starts_with("iPhone"); }
    static HeapUse heapUse();
    /// For files that other apps may read, such as pictures to share.
    static std::string sharedFolder();

    static std::string clipboard();
    static void setClipboard(const std::string& text);

    /// Hands an address to the browser or the store. Addresses come from tables and servers, which must not be able to
    /// open a file or a program: any other kind is logged and answered with false.
    static bool openUrl(const std::string& address);
    /// Raised for every address that is opened.
    static inline Event<void(const std::string& address)> urlOpened;
    /// Raised for one that isn't, also when the desktop finds out only later that it has no browser.
    static inline Event<void(const std::string& address)> urlFailed;
};

} // namespace engine
