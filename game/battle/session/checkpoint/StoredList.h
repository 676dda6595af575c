#pragma once
#include "game/foundation/Engine.h"

/// A list of texts among the preferences: its length under one key, and each text under a stem with its index.
struct StoredList {
    std::string countKey, stem, suffix = {};

    bool Exists() const;
    std::string KeyOf(int index) const { return concat(stem, index, suffix); }
    /// A damaged length can't make it endless.
    int Count() const;
    List<std::string> Read() const;
    /// Takes the place of what was stored.
    void Write(const List<std::string>& texts) const;
    void Delete() const;
};
