#pragma once
#include "game/foundation/Engine.h"

/// Picks one of several texts by chance, such as the sounds of a breaking barrel.
class RandomString {
public:
    RandomString() = default;
    /// Empty texts are left out.
    explicit RandomString(List<std::string> choices) : strings(std::move(choices)) {
        strings.removeIf([](const std::string& each) { return each.empty(); });
    }

    /// Empty when there is nothing to pick from; only a pick draws from the game's generator.
    std::string Get() const { return strings.empty() ? "" : Random::shared().pick(strings); }

private:
    List<std::string> strings;
};
