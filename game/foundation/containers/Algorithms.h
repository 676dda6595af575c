#pragma once
#include "engine/core/Sorting.h"
#include "game/foundation/Engine.h"

#include <functional>

namespace Algorithms {

/// The order in which a reader expects texts: by letter whatever its case, and then lower case first.
bool TextPrecedes(std::string_view a, std::string_view b);

/// Sorts by a key that a function or a member pointer takes from each item. Items with equal keys keep their order.
///
///     SortList::SortDescending(heroes, [](const Ref<Hero>& hero) { return hero->Power(); });
class SortList {
public:
    template<class T, class Selector> static void Sort(List<T>& source, Selector selector) {
        SortWith(source,
                 [&](const T& a, const T& b) { return Precedes(std::invoke(selector, a), std::invoke(selector, b)); });
    }
    template<class T, class Selector> static void SortDescending(List<T>& source, Selector selector) {
        SortWith(source,
                 [&](const T& a, const T& b) { return Precedes(std::invoke(selector, b), std::invoke(selector, a)); });
    }
    /// By a test of whether one item comes before another.
    template<class T, class Test> static void SortWith(List<T>& source, Test precedes) { sortStably(source, precedes); }

private:
    template<class Key> static bool Precedes(const Key& a, const Key& b) {
        if constexpr (std::convertible_to<Key, std::string_view>) return TextPrecedes(a, b);
        else return a < b;
    }
};

/// Builds and resizes lists.
class ExtendList {
public:
    template<class T, class... More> static List<T> Combine(const T& first, const More&... more) {
        return {first, T(more)...};
    }

    /// New places all get `c`.
    template<class T> static void Resize(List<T>& list, int sz, std::type_identity_t<T> c = T()) {
        if (sz < list.size()) list.resize(sz);
        list.reserve(sz);
        while (list.size() < sz) list.add(c);
    }
};

} // namespace Algorithms
