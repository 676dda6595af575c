/*
 * Times table loading and single lookups against the loaded game tables, and hands each result to
 * reportBudget with its limit. Lookups too short to time alone go through nanosecondsOf, which
 * repeats them and divides. The last test swaps in generated level tables of two sizes and
 * compares them, so it judges growth, not speed.
 */
#include "game/data/rows/MonsterInfo.h"
#include "tests/support/GameTest.h"
#include "tests/support/Measure.h"

namespace {

class TableBench : public GameTest {
protected:
    template<class F> static double nanosecondsOf(F lookup) {
        constexpr int calls = 10'000;
        // Volatile, so the compiler can't drop lookups whose results nobody reads.
        volatile int sink = 0;
        // A millisecond is 1e6 ns, so with 10,000 calls the factor is 100: a loop of 0.5 ms means
        // 50 ns per call.
        return 1e6 / calls * millisecondsOf([&] {
                   for (int i = 0; i < calls; ++i) sink = sink + static_cast<int>(lookup(i));
               });
    }
};

TEST_F(TableBench, Loading) {
    const auto loadAndParseAll = [&] {
        data.ResetAssetBundleTables();
        data.LoadLocalTables();
        data.LoadDataFromCache(false);
        data.MakeAssociation();
        for (GUtTable* table : data.AllTables())
            if (auto* view = dynamic_cast<GUtTableEX*>(table)) view->GetLabelList();
    };
    reportBudget("Loading and parsing all tables", millisecondsOf(loadAndParseAll), 300);
}

TEST_F(TableBench, Lookups) {
    const List<int> items = data.mItemTable.GetIDList();
    const auto itemType = [&](int i) { return data.mItemTable.GetValue(items[i % items.size()], "Item_Type", 0); };
    reportBudget("An integer by one key", nanosecondsOf(itemType), 100, "ns");
    reportBudget("Allocations in that", allocationsDuring([&] { itemType(1); }), 0, "");
    reportBudget("A decimal by two keys",
                 nanosecondsOf([&](int) { return data.mHeroAttributeTable.GetValue(10101, 1, "HeroAttrAD", 0.f); }),
                 100, "ns");
    reportBudget("An integer by a text key", nanosecondsOf([&](int) { return data.SystemOpenLevel("Guild"); }), 100,
                 "ns");
    // Nanoseconds divided by 1000, to match the budget's unit.
    reportBudget("A monster's profile",
                 nanosecondsOf([&](int) { return data.GetMonsterInfo(1'011'002)->m_MaxHP; }) / 1000, 20, "µs");
}

TEST_F(TableBench, ALevelIsFoundWithoutWalkingTheTable) {
    const auto searchAmong = [&](int stages) {
        std::string rows = "ID,LevelOrder";
        // Ten orders per stage: n = 23 gives stage 1002, order 4 and the row "100204,4".
        for (int n = 0; n < stages * 10; ++n) rows += concat("\n", (1000 + n / 10) * 100 + n % 10 + 1, ",", n % 10 + 1);
        setTable(data.mLevelTable, rows);
        return nanosecondsOf([&](int i) { return data.GetLevelIDByOrder(1000 + i % stages, 10); });
    };
    // A walk through the rows would cost about 100 times as much among 5,000 as among 50, so a
    // ratio of 2 leaves room for noise only.
    reportBudget("A level by its order among 5,000, against among 50", searchAmong(500) / searchAmong(5), 2, "x");
}

} // namespace
