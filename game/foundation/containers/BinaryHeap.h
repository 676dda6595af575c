#pragma once
#include "game/foundation/Engine.h"

/// Hands out the least of its nodes first: the open list of the path search. Nodes, or what they point at, are ordered
/// by their `CompareTo(const T&)` where they have one, and otherwise by `<`.
///
/// Which of several equal nodes comes first is fixed, since it decides between paths of the same length.
template<class T> class BinaryHeap {
public:
    explicit BinaryHeap(int size = 32) { data.reserve(size); }

    int count() const { return data.size(); }
    /// Keeps the room.
    void clear() { data.clear(); }

    void addNode(T node) {
        data.add(std::move(node));
        T* const nodes = data.begin();
        for (int at = count() - 1; at > 0 && isLess(nodes[at], nodes[parent(at)]); at = parent(at))
            std::swap(nodes[at], nodes[parent(at)]);
    }

    /// The empty value when there is no node.
    T popRoot() {
        if (data.empty()) return T();
        T moving = data.removeLast();
        if (data.empty()) return moving;

        T* const nodes = data.begin();
        T root = std::move(nodes[0]);
        int at = 0;
        for (int child = 1; child < count(); child = 2 * at + 1) {
            // Added, not branched on: which child is less can't be predicted.
            if (child + 1 < count()) child += !isLess(nodes[child], nodes[child + 1]);
            if (!isLess(nodes[child], moving)) break;
            nodes[std::exchange(at, child)] = std::move(nodes[child]);
        }
        nodes[at] = std::move(moving);
        return root;
    }

private:
    static int parent(int index) { return (index - 1) / 2; }

    template<class Node> static bool isLess(const Node& a, const Node& b) {
        if constexpr (requires { *a; }) return isLess(*a, *b);
        else if constexpr (requires { a.CompareTo(b); }) return a.CompareTo(b) < 0;
        else return a < b;
    }

    List<T> data;
};
