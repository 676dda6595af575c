#include "engine/core/Dictionary.h"

#include <algorithm>
#include <bit>
#include <cstring>

namespace engine {

// Keys are mostly column labels and ids of a few characters, for which the library's general hash is slow.
std::uint32_t hashOf(std::string_view text) noexcept {
    std::uint64_t mixed = text.size();
    const auto mixIn = [&mixed](std::uint64_t bytes) { mixed = (std::rotl(mixed, 29) ^ bytes) * 0xBF58476D1CE4E5B9u; };
    const auto fourAt = [text](std::size_t at) -> std::uint64_t {
        std::uint32_t bytes;
        std::memcpy(&bytes, text.data() + at, sizeof bytes);
        return bytes;
    };
    if (text.size() < 4) {
        for (const char byte : text) mixIn(byte);
    } else {
        // The last eight bytes may overlap those before them.
        std::size_t at = 0;
        for (; at + 8 < text.size(); at += 8) mixIn(fourAt(at) << 32 | fourAt(at + 4));
        mixIn(fourAt(std::min(at, text.size() - 4)) << 32 | fourAt(text.size() - 4));
    }
    return hashOf(mixed ^ mixed >> 32);
}

std::uint32_t hashOf(std::uint64_t number) noexcept { return (number * 0x9E3779B97F4A7C15u) >> 32; }

int HashIndex::first(std::uint32_t hash, std::uint32_t& slot) const noexcept {
    slot = hash - 1;
    return slots.empty() ? -1 : next(hash, slot);
}

int HashIndex::next(std::uint32_t hash, std::uint32_t& slot) const noexcept {
    const std::uint32_t mask = slots.size() - 1;
    for (;;) {
        const int place = slots.begin()[++slot & mask] - 1;
        if (place < 0 || hashes.begin()[place] == hash) return place;
    }
}

void HashIndex::add(std::uint32_t hash) {
    hashes.add(hash);
    if (hashes.size() * 2 > slots.size()) rebuild(std::max(8, slots.size() * 2));
    else enter(hashes.size() - 1);
}

void HashIndex::remove(int place) {
    hashes.removeAt(place);
    rebuild(slots.size());
}

void HashIndex::clear() noexcept {
    hashes.clear();
    slots.clear();
}

void HashIndex::enter(int place) {
    const std::uint32_t mask = slots.size() - 1;
    std::uint32_t slot = hashes[place];
    while (slots[slot & mask]) ++slot;
    slots[slot & mask] = place + 1;
}

void HashIndex::rebuild(int slotCount) {
    slots.clear();
    slots.resize(slotCount);
    for (int place = 0; place < hashes.size(); ++place) enter(place);
}

} // namespace engine
