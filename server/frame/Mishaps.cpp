#include "server/frame/Mishaps.h"

namespace server {

namespace {

bool fitsPattern(std::string_view text, std::string_view pattern) {
    return pattern.ends_with('*') ? text.starts_with(pattern.substr(0, pattern.size() - 1)) : text == pattern;
}

} // namespace

void Mishaps::add(std::string pattern, Mishap mishap) { waiting.add({std::move(pattern), std::move(mishap)}); }

void Mishaps::repeatLast(int times) { waiting.back().timesLeft = times; }

Mishap Mishaps::take(std::string_view path, std::string_view action) {
    for (int i = 0; i < waiting.size(); ++i) {
        Entry& entry = waiting[i];
        if (!fitsPattern(path, entry.pattern) && !fitsPattern(action, entry.pattern)) continue;
        if (entry.timesLeft == always || --entry.timesLeft > 0) return entry.mishap;
        return waiting.removeAt(i).mishap;
    }
    return {};
}

} // namespace server
