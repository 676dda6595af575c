/*
 * Measures three building blocks apart from the game: the object pool, the text builder of the HUD
 * and the heap of a path search. Each measured function leaves its object as it found it or starts
 * it afresh, so that it can be repeated.
 */
#include "game/foundation/containers/BinaryHeap.h"
#include "game/foundation/pools/NewObjectPool.h"
#include "game/foundation/text/MString.h"
#include "tests/support/EngineTest.h"
#include "tests/support/Measure.h"

namespace {

class BenchPool : public NewObjectPool<PoolUnit> {
    static const Type description;
};
DESCRIBE(BenchPool)

class FoundationBench : public EngineTest {};

TEST_F(FoundationBench, PoolInAFight) {
    const Ref<BenchPool> pool = SceneObject::create("Folder")->add<BenchPool>();
    pool->ParentFolder = &pool->object();
    pool->AddSource("wolf", spawn("Wolf\n  + PoolUnit\n  Bone{} repeat=20")->get<PoolUnit>());
    // These sixty are taken and not handed back, so the cycle below runs while many are in use.
    for (int fighting = 0; fighting < 60; ++fighting) pool->Get("wolf");

    // Hands in what it has just taken, so each run finds the pool in the same state and no new
    // copy is needed.
    const auto cycle = [&] { pool->Add(pool->Get("wolf")); };
    reportBudget("Taking and handing in a monster of 20 bones among 60", millisecondsOf(cycle), 0.05);
    reportBudget("Allocations for that", allocationsDuring(cycle), 0, "");
}

TEST_F(FoundationBench, HudTexts) {
    MExtensions::MString builder(0, 32);
    const auto rebuild = [&builder] {
        for (int number = 0; number < 100; ++number) {
            builder.ClearAppend("x ");
            // The numbers go from 0 to 98,703, so the texts have from one to five digits and their
            // length keeps changing.
            builder.Append_Int(number * 997);
            builder.ToString_NoGC();
        }
    };
    reportBudget("Rebuilding 100 numbers of the HUD", millisecondsOf(rebuild), 0.05);
    reportBudget("Allocations for that", allocationsDuring(rebuild), 0, "");
}

TEST_F(FoundationBench, OpenListOfAPathSearch) {
    BinaryHeap<float> heap;
    const auto search = [&heap] {
        // All 5,000 are added before the first is taken out, so the heap reaches its full depth.
        // It is emptied at the end, and the next run starts from nothing.
        for (int cell = 0; cell < 5000; ++cell) heap.addNode(Random::shared().fraction());
        while (heap.count() > 0) heap.popRoot();
    };
    reportBudget("5,000 cells through the heap", millisecondsOf(search), 0.5);
}

} // namespace
