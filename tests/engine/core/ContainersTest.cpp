#include "tests/support/EngineTest.h"

namespace {

TEST(List, EditsInPlaceAndRefusesWrongIndices) {
    List<std::string> words{"a", "b", "c", "b"};
    words.insert(1, words.back());
    EXPECT_TRUE(words.remove("a"));
    EXPECT_EQ(words.removeAt(2), "c");
    words.add(words[0]);
    words.add("z");
    EXPECT_EQ(words.removeIf([](const std::string& word) { return word == "b"; }), 4);
    EXPECT_THAT(words, ElementsAre("z"));
    EXPECT_EQ(words.valueOr(0, "y"), "z");
    EXPECT_EQ(words.valueOr(-1, "y"), "y");
    EXPECT_EQ(words.valueOr(1), "");
    EXPECT_THROW(words[1], Fault);
    EXPECT_THROW(words[-1], Fault);
    EXPECT_THROW(words.insert(2, "y"), Fault);
    EXPECT_THROW(List<int>().back(), Fault);
}

TEST(Dictionary, KeepsTheOrderOfAddingThroughGrowthAndErasure) {
    Dictionary<std::string, int> numbers;
    for (int i = 0; i < 1000; ++i) numbers[concat("k", i * 7919 % 1000)] = i;
    for (int i = 0; i < 1000; i += 2) ASSERT_TRUE(numbers.erase(concat("k", i)));
    numbers["k4"] = 1000;
    EXPECT_FALSE(numbers.tryAdd("k4", 0));

    EXPECT_EQ(numbers.size(), 501);
    EXPECT_TRUE(std::ranges::is_sorted(numbers.values()));
    for (const auto& [key, value] : numbers) EXPECT_EQ(numbers.at(key), value);
    EXPECT_EQ(numbers.valueOr("k6", -1), -1);
    EXPECT_THROW(numbers.at("k6"), Fault);
}

class CircleRecord : public Record {
public:
    Ref<CircleRecord> mentor;
    List<Ref<CircleRecord>> team;
    Dictionary<int, Ref<CircleRecord>> byId;
    static const Type description;
};
DESCRIBE(CircleRecord, mentor, team, byId)

TEST(Record, CirclesAreFreedOnceNothingLeadsToThem) {
    auto a = make<CircleRecord>(), b = make<CircleRecord>(), c = make<CircleRecord>(), loner = make<CircleRecord>();
    a->mentor = b;
    b->team = {a, c};
    c->byId[3] = b;
    loner->mentor = loner;
    b = c = loner = nullptr;
    EXPECT_EQ(Record::collect(), 1);
    EXPECT_EQ(a->mentor->team[1]->byId.at(3), a->mentor);
    a = nullptr;
    EXPECT_EQ(Record::collect(), 3);
}

} // namespace
