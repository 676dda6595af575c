#pragma once
#include "engine/core/Core.h"

using namespace engine;

/// The fields of an item's id text. A text may end after any of them.
///
///     154007 03 05 07 01 02 03 1
///     table, rank, enhance level, enhance experience, three enchantings, lock
struct ItemId {
    static constexpr std::size_t tableLength = 6;
    static constexpr std::size_t rankedLength = 8;
    /// Up to the lock, which most ids lack.
    static constexpr std::size_t fullLength = 18;

    static ItemId Of(std::string_view text) {
        ItemId fields;
        fields.Read(text);
        return fields;
    }
    /// Takes over the fields that the text holds whole. A text that isn't all digits is logged and names no item.
    void Read(std::string_view text);
    /// At least `fullLength` characters.
    std::string ToText() const;
    /// The rank that a piece of equipment counts as. Some ids say 0 for the first.
    int PieceRank() const { return std::max(rank, 1); }

    int tableID = 0;
    int rank = 1;
    int enhanceLevel = 0;
    int enhanceExp = 0;
    std::array<int, 3> enchantings{};
    int lock = 0;
    std::string tail; ///< everything from the lock on, so that it is written as it was read
};

/// The kind of piece that an equip type belongs to: its first digit.
constexpr int PartOf(int equipType) {
    while (equipType >= 10) equipType /= 10;
    return std::max(equipType, 0);
}

/// The kind of piece that is worn in a `Hero::PartType`.
constexpr int PartOfSlot(int slot) { return std::array{2, 3, 4, 1, 5, 6}.at(slot); }

/// The `Hero::PartType` in which pieces of an equip type are worn.
constexpr int PartSlotOf(int equipType) {
    // The kinds begin with the weapon, and the slots with the head.
    constexpr std::array slotOfPart{0, 3, 0, 1, 2, 4, 5};
    return PartOf(equipType) < std::ssize(slotOfPart) ? slotOfPart[PartOf(equipType)] : 0;
}

inline void ItemId::Read(std::string_view text) {
    tableID = 0;
    if (text.find_first_not_of("0123456789") != text.npos) return logErrorOnce("\"", text, "\" is no item id.");

    tableID = parseInt(text.substr(0, tableLength)).value_or(0);
    std::size_t position = tableLength;
    for (int* field : {&rank, &enhanceLevel, &enhanceExp, &enchantings[0], &enchantings[1], &enchantings[2]}) {
        if (position + 2 <= text.size()) *field = *parseInt(text.substr(position, 2));
        position += 2;
    }
    tail = text.substr(std::min(fullLength, text.size()));
    if (!tail.empty()) lock = tail[0] - '0';
}

inline std::string ItemId::ToText() const {
    std::string text = formatText("{0:D6}{1:D2}{2:D2}{3:D2}{4:D2}{5:D2}{6:D2}", tableID, rank, enhanceLevel, enhanceExp,
                                  enchantings[0], enchantings[1], enchantings[2]);
    if (!tail.empty()) return concat(text, lock, tail.substr(1));
    return lock != 0 ? concat(text, lock) : text;
}
