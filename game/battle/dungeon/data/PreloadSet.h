#pragma once
#include "game/foundation/Engine.h"

/// The paths of assets that are to be loaded: each once, in the order in which they were first added.
class PreloadSet {
public:
    /// True when it is new.
    bool Add(std::string_view path) { return paths.tryAdd(path, true); }
    bool Contains(std::string_view path) const { return paths.contains(path); }
    int Count() const { return paths.size(); }
    void Clear() { paths.clear(); }
    List<std::string> ToList() const { return paths.keys(); }

private:
    Dictionary<std::string, bool> paths;
};
