#pragma once
#include "game/foundation/Engine.h"

#include <unordered_set>

/// References are told apart by the object they point at.
template<class T> struct std::hash<engine::Ref<T>> {
    std::size_t operator()(const engine::Ref<T>& reference) const noexcept {
        return std::hash<const void*>()(reference.bound());
    }
};

/// A set without an order, for questions of membership only.
template<class T> using HashSet_Flash = std::unordered_set<T>;
