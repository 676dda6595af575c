#pragma once
#include "game/foundation/Engine.h"

/// The fields of an item's id text. A text may end after any of them.
///
///     154007 03 05 07 01 02 03 1
///     table, rank, enhance level, enhance experience, three enchantings, lock
struct ItemId {
    static constexpr std::size_t tableLength = 6;
    static constexpr std::size_t rankedLength = 8;
    /// Up to the lock, which most ids lack.
    static constexpr std::size_t fullLength = 18;

    /// Takes over the fields that the text holds whole. A text that isn't all digits is logged and names no item.
    void Read(std::string_view text);
    /// At least `fullLength` characters.
    std::string ToText() const;

    int tableID = 0;
    int rank = 1;
    int enhanceLevel = 0;
    int enhanceExp = 0;
    std::array<int, 3> enchantings{};
    int lock = 0;
    std::string tail; ///< everything from the lock on, so that it is written as it was read
};
