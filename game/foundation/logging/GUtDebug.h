#pragma once
#include "game/foundation/Engine.h"

namespace GLib {

enum class DebugLevel { Normal, Warning, Error, Debug };

/// Prints development listings to the standard output, and hands each line to one listener.
class GUtDebug {
public:
    using FnOnConsolePrint = Callback<void(const std::string& sInput, DebugLevel debugLv)>;

    static void Print(const std::string& s, DebugLevel lv = DebugLevel::Normal);
    /// Both on one line.
    static void Print(std::string_view s, std::string_view s2) { Print(formatText("{0} {1}", s, s2)); }

    /// Replaces the listener; an empty one detaches it.
    static void AttachEvent(FnOnConsolePrint fn) { OnConsolePrint = std::move(fn); }

private:
    static inline FnOnConsolePrint OnConsolePrint;
};

} // namespace GLib
