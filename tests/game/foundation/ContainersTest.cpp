/*
 * Exercises the game's containers and list helpers, including habits that callers can come to rely
 * on, such as kept duplicate keys and default values for missing entries. The tree, heap and queue
 * go through long runs of random steps beside a plain List that models the same contents, and any
 * disagreement ends the test at that step.
 */
#include "game/foundation/MCalculations.h"
#include "game/foundation/containers/Algorithms.h"
#include "game/foundation/containers/ArrayHelper.h"
#include "game/foundation/containers/BinaryHeap.h"
#include "game/foundation/containers/HashSet_Flash.h"
#include "game/foundation/containers/MBinaryTreeString.h"
#include "game/foundation/containers/MDictionary.h"
#include "game/foundation/containers/UniqueQueue.h"
#include "tests/support/EngineTest.h"

namespace {

using Algorithms::ExtendList;
using Algorithms::SortList;
using MExtensions::MCalculations;

struct PricedStep {
    int cost = 0;
    char name = 0;

    // Compares cost alone, so name tells equal steps apart and shows how ties are ordered.
    int CompareTo(const PricedStep& other) const { return cost - other.cost; }
};

class ContainersTest : public EngineTest {
protected:
    Random dice{7};
};

TEST_F(ContainersTest, TheSmallDictionaryKeepsOrderAndRepeatedKeys) {
    MExtensions::MDictionary<std::string, int> map;
    map.Add("a", 1);
    map.Add("b", 2);
    map.Add("a", 3);
    EXPECT_EQ(map["a"], 1);

    for (const int outside : {-1, 3}) map.RemoveAt(outside);
    // Removes only the first of the two entries for "a", so the later one, with value 3, remains
    // behind "b".
    map.Remove("a");
    EXPECT_THAT(map.Keys(), ElementsAre("b", "a"));
    EXPECT_THAT(map.Values(), ElementsAre(2, 3));

    int value = 9;
    EXPECT_FALSE(map.TryGetValue("c", value));
    EXPECT_EQ(value, 0);
    EXPECT_THROW(map["c"], Fault);
}

TEST_F(ContainersTest, ObjectsAreKeysByIdentityAlsoOnceDestroyed) {
    const Ref<SceneObject> first = SceneObject::create("Twin"), second = SceneObject::create("Twin");
    MExtensions::MDictionary<Ref<SceneObject>, int> map;
    map.Add(nullptr, 0);
    map.Add(first, 1);
    map.Add(second, 2);
    // The twins share a name and a destroyed object tests as false, yet their keys must match
    // neither each other nor null.
    first->destroyNow();
    second->destroyNow();

    EXPECT_EQ(map[second], 2);
    EXPECT_FALSE(map.ContainsKey(nullptr));
    EXPECT_EQ((HashSet_Flash<Ref<SceneObject>>{first, second, first}).size(), 2u);
}

TEST_F(ContainersTest, TheTreeVisitsRightBeforeLeft) {
    MExtensions::MBinaryTreeString<std::string> tree;
    EXPECT_FALSE(tree.ContainsKeyForMaterial("Wall"));
    for (const char* name : {"Wall", "Floor", "Water", "Door"}) tree.Add(name, name);
    tree.Replace("Door", "Gate");
    // Replace does not add a missing key, so Roof is not visited and reads as the empty default.
    tree.Replace("Roof", "Roof");

    List<std::string> visited;
    tree.ForEach([&visited](const std::string& value) { visited.add(value); });
    EXPECT_THAT(visited, ElementsAre("Wall", "Floor", "Water", "Gate"));
    EXPECT_TRUE(tree.ContainsKeyForMaterial("Water(Instance) 2"));
    EXPECT_EQ(tree["Roof"], "");
    EXPECT_THROW(tree.Contains(""), Fault);
}

TEST_F(ContainersTest, TheTreeLosesNothingElseByARemoval) {
    MExtensions::MBinaryTreeString<int> tree;
    List<std::string> held;
    for (int step = 0; step < 500; ++step) {
        // The upper bound of range is left out, so six letters and five digits give 30 names.
        // Names therefore return often, and each step removes a held name or adds an absent one.
        const std::string name = concat(static_cast<char>('a' + dice.range(0, 6)), dice.range(0, 5));
        const bool wasHeld = held.remove(name);
        ASSERT_EQ(tree.Remove(name), wasHeld);
        if (!wasHeld) tree.Add(held.add(name), step);
        for (const std::string& each : held) ASSERT_TRUE(tree.Contains(each));
    }
}

TEST_F(ContainersTest, TheHeapHandsOutTheLeast) {
    BinaryHeap<int> heap;
    List<int> held;
    for (int step = 0; step < 600; ++step) {
        if (held.empty() || dice.range(0, 3) > 0) heap.addNode(held.add(dice.range(1, 50)));
        else ASSERT_EQ(heap.popRoot(), held.removeAt(held.indexOf(std::ranges::min(held))));
    }
    heap.clear();
    // An empty heap gives the default value, which for pointers is the null that ends the loop in
    // the next test.
    EXPECT_EQ(heap.popRoot(), 0);
}

TEST_F(ContainersTest, TheHeapBreaksTiesTheSameWayEveryTime) {
    const PricedStep steps[] = {{1, 'a'}, {2, 'b'}, {2, 'c'}, {3, 'd'}, {2, 'e'}, {3, 'f'}};
    BinaryHeap<const PricedStep*> heap;
    for (const PricedStep& step : steps) heap.addNode(&step);

    std::string order;
    while (const PricedStep* step = heap.popRoot()) order += step->name;
    // Equal costs do not leave in the order they came. As in an array heap, once a is gone the
    // last node f moves to the root and sinks under c, the right one of two equal children; e then
    // replaces c and stays above its equal b.
    EXPECT_EQ(order, "acebfd");
}

TEST_F(ContainersTest, TheQueueRefusesWhatIsWaiting) {
    UniqueQueue<int> queue;
    EXPECT_THROW(queue.Dequeue(), Fault);
    List<int> waiting;
    for (int step = 0; step < 1000; ++step) {
        const int item = dice.range(0, 16);
        if (item < 10) queue.Enqueue(item);
        if (item < 10 && !waiting.contains(item)) waiting.add(item);
        if (item >= 10 && !waiting.empty()) ASSERT_EQ(queue.Dequeue(), waiting.removeAt(0));
        ASSERT_EQ(queue.Count(), waiting.size());
    }
}

TEST_F(ContainersTest, AShuffleDrawsFromTheEndDown) {
    List<int> shuffled{0, 1, 2, 3, 4}, expected = shuffled, single{1};
    // The twin copies the shared generator's state to foretell the draws. Five items take four
    // draws and one item takes none; the final comparison proves that no more were used.
    Random twin = Random::shared();
    for (const int limit : {5, 4, 3, 2}) std::swap(expected[twin.range(0, limit)], expected[limit - 1]);

    MCalculations::Shuffle(single);
    MCalculations::Shuffle(shuffled);
    EXPECT_EQ(shuffled, expected);
    EXPECT_EQ(Random::shared().draw(), twin.draw());
}

TEST_F(ContainersTest, SearchesForgiveVectorsAlone) {
    const List<Vec3> points{{1, 0, 0}, {0, 0, 0}};
    // 0.000001 off counts as the same vector, 0.0001 does not, and plain floats must match
    // exactly.
    EXPECT_EQ(MCalculations::IndexOf(points, {0.000001f, 0, 0}), 1);
    EXPECT_FALSE(MCalculations::Contains(points, {0.0001f, 0, 0}));
    EXPECT_FALSE(MCalculations::Contains(List<float>{0}, 0.000001f));
}

TEST_F(ContainersTest, SortingKeepsEqualKeysInOrder) {
    const auto namesOf = [](const List<PricedStep>& steps) {
        std::string names;
        for (const PricedStep& step : steps) names += step.name;
        return names;
    };
    List<PricedStep> steps{{3, 'a'}, {1, 'b'}, {2, 'c'}, {1, 'd'}, {3, 'e'}, {0, 'f'}, {2, 'g'}};
    SortList::Sort(steps, &PricedStep::cost);
    EXPECT_EQ(namesOf(steps), "fbdcgae");
    SortList::SortDescending(steps, [](const PricedStep& step) { return step.cost; });
    // Equal costs keep their order here too; a mere reversal of fbdcgae would put e before a.
    EXPECT_EQ(namesOf(steps), "aecgbdf");

    List<std::string> words{"Beta", "beta", "", "alpha"};
    SortList::Sort(words, std::identity());
    EXPECT_THAT(words, ElementsAre("", "alpha", "beta", "Beta"));
}

TEST_F(ContainersTest, ListsGrowAndShrink) {
    List<int> numbers = ExtendList::Combine(1, 2, 3, 4);
    ExtendList::Resize(numbers, 2);
    ExtendList::Resize(numbers, 4, 9);
    ArrayHelper::AddArrayElement(numbers, 5);
    ArrayHelper::DeleteArrayElement(numbers, 0);
    // The list is 2, 9, 9, 5 by now, so index 4 is one past the end: it is logged and nothing
    // changes.
    ArrayHelper::DeleteArrayElement(numbers, 4);

    EXPECT_THAT(numbers, ElementsAre(2, 9, 9, 5));
    EXPECT_THAT(logged, ElementsAre("invalid index in DeleteArrayElement: 4"));
}

} // namespace
