#include "game/foundation/logging/GUtDebug.h"

#include <cstdio>

void GLib::GUtDebug::Print(const std::string& s, DebugLevel lv) {
    std::puts(s.c_str());
    OnConsolePrint.callIfSet(s, lv);
}
