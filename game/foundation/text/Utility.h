#pragma once
#include "game/foundation/Engine.h"

namespace GLib {

/// The field splitter of the table format, and other small helpers. Positions count bytes.
class Utility {
public:
    /// The fields of a line. Outside quotes, blanks are dropped and an empty field is no field at all. Text in single
    /// or double quotes is a field as it stands, also when empty; what stood before the quote in that field is lost.
    static List<std::string> StringSplit(std::string_view s, char split_char);

    /// The text from `iStart` up to the next `sWord` or the end; `iEndPos` tells where it stopped.
    static std::string_view StringReadUntil(std::string_view s, int iStart, char sWord, int& iEndPos);
    /// The same, but a `sWord` inside double quotes or any kind of brackets doesn't count.
    static std::string_view StringReadUntilEx(std::string_view s, int iStart, char sWord, int& iEndPos);

    /// "true" or "false" in any letter case, with or without outer blanks; nothing for any other text.
    static std::optional<bool> ParseFlag(std::string_view text);

    /// The program and its arguments, with blanks between them; one that holds a blank stands in quotes.
    static std::string GetCommandLine();
    /// The hardware address of every network interface that has the address `sIP`, in upper-case hexadecimal.
    static std::string GetNetworkPhysicAddress(std::string_view sIP);
};

} // namespace GLib
