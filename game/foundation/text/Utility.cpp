#include "game/foundation/text/Utility.h"

#include "game/data/table/Cells.h"
#include "game/foundation/text/GUtJsSerializer.h"

#include <arpa/inet.h>
#include <fstream>
#include <ifaddrs.h>
#include <netpacket/packet.h>

namespace GLib {

namespace {

/// Counts what is open. A closer without an opener keeps its pair open until an opener makes up for it.
class BracketDepths {
public:
    void Pass(char c) {
        if (c == '"') quoted = !quoted;
        if (const std::size_t pair = openers.find(c); pair != openers.npos) ++depths[pair];
        if (const std::size_t pair = closers.find(c); pair != closers.npos) --depths[pair];
    }
    bool AllClosed() const { return !quoted && depths == std::array<int, 4>{}; }

private:
    static constexpr std::string_view openers = "{[<(", closers = "}]>)";

    std::array<int, 4> depths{};
    bool quoted = false;
};

template<class F> std::string_view ReadUpTo(std::string_view text, int start, int& end, F stops) {
    if (start < 0) failOnIndex(start, text.size());
    end = start;
    while (end < std::ssize(text) && !stops(text[end])) ++end;
    return end > start ? text.substr(start, end - start) : std::string_view();
}

std::string IpAddressText(const sockaddr& address) {
    char text[INET6_ADDRSTRLEN] = "";
    if (address.sa_family == AF_INET)
        inet_ntop(AF_INET, &reinterpret_cast<const sockaddr_in&>(address).sin_addr, text, sizeof text);
    if (address.sa_family == AF_INET6)
        inet_ntop(AF_INET6, &reinterpret_cast<const sockaddr_in6&>(address).sin6_addr, text, sizeof text);
    return text;
}

} // namespace

List<std::string> Utility::StringSplit(std::string_view s, char split_char) { return SplitCells(s, split_char); }

std::string_view Utility::StringReadUntil(std::string_view s, int iStart, char sWord, int& iEndPos) {
    return ReadUpTo(s, iStart, iEndPos, [sWord](char c) { return c == sWord; });
}

std::string_view Utility::StringReadUntilEx(std::string_view s, int iStart, char sWord, int& iEndPos) {
    BracketDepths depths;
    return ReadUpTo(s, iStart, iEndPos, [&](char c) {
        depths.Pass(c);
        return c == sWord && depths.AllClosed();
    });
}

std::optional<bool> Utility::ParseFlag(std::string_view text) {
    if (equalsIgnoringCase(trim(text), "true")) return true;
    if (equalsIgnoringCase(trim(text), "false")) return false;
    return std::nullopt;
}

std::string Utility::GetCommandLine() {
    std::ifstream process("/proc/self/cmdline");
    List<std::string> arguments;
    for (std::string argument; std::getline(process, argument, '\0');)
        arguments.add(containsText(argument, " ") ? concat('"', argument, '"') : argument);
    return join(arguments, " ");
}

std::string Utility::GetNetworkPhysicAddress(std::string_view sIP) {
    ifaddrs* first = nullptr;
    if (sIP.empty() || getifaddrs(&first) != 0) return "";
    const std::unique_ptr<ifaddrs, void (*)(ifaddrs*)> owner(first, freeifaddrs);

    Dictionary<std::string, std::string> hardwareAddresses;
    List<std::string> matching;
    for (const ifaddrs* entry = first; entry; entry = entry->ifa_next) {
        if (!entry->ifa_addr) continue;
        if (entry->ifa_addr->sa_family == AF_PACKET) {
            const auto& link = reinterpret_cast<const sockaddr_ll&>(*entry->ifa_addr);
            hardwareAddresses[entry->ifa_name].assign(reinterpret_cast<const char*>(link.sll_addr), link.sll_halen);
        } else if (IpAddressText(*entry->ifa_addr) == sIP) {
            matching.add(entry->ifa_name);
        }
    }

    std::string bytes;
    for (const auto& [name, address] : hardwareAddresses)
        if (matching.contains(name)) bytes += address;
    return GUtJsSerializer::ByteToHexString(bytes);
}

} // namespace GLib
