#include "game/battle/ai/EliteSkillManager.h"
#include "game/battle/ai/core/AIWarning.h"
#include "game/battle/ai/core/SearchTurn.h"
#include "game/battle/ai/core/StateMachine.h"
#include "game/battle/ai/heroes/CharElevatorAI.h"
#include "game/battle/ai/monsters/AIBehavior.h"
#include "game/battle/ai/states/CombatStates.h"
#include "tests/support/GameTest.h"

namespace {

using AIPartsTest = GameTest;
using testing::AnyOf;

struct NotingState : StateMachine::State {
    NotingState(std::string name, std::string& notes) : State(nullptr), name(std::move(name)), notes(notes) {}
    void Enter() override { notes += "+" + name; }
    void Leave() override { notes += "-" + name; }
    void Behavior() override { notes += "!" + name; }

    std::string name;
    std::string& notes;
};

TEST_F(AIPartsTest, AMachineLeavesBeforeItEntersAndRunsTheNewStateAtOnce) {
    std::string notes;
    const auto taken = [&notes] { return std::exchange(notes, ""); };
    StateMachine machine;
    machine.Add("a", make<NotingState>("a", notes));
    machine.Add("b", make<NotingState>("b", notes));
    machine.Add("alias", machine.Get("b"));
    EXPECT_THROW(machine.Add("b", nullptr), Fault);

    machine.InitState("a");
    machine.InitState("b");
    machine.ChangeState("unknown");
    machine.Reset();
    EXPECT_EQ(taken(), "+a-a+a");

    machine.Get("a")->Condition = {nullptr, [&] { machine.ChangeState("b"); }};
    machine.Update();
    machine.ChangeState("alias");
    EXPECT_EQ(taken(), "-a+b!b");
    EXPECT_EQ(machine.Action, "b");

    // A state may end itself in its own condition.
    machine.Get("b")->Condition = {nullptr, [&] {
                                       machine.Remove("b");
                                       machine.Remove("alias");
                                       machine.ChangeState("b");
                                   }};
    machine.Update();
    EXPECT_EQ(taken(), "-b+a!a");
    EXPECT_EQ(machine.Action, "a");
}

TEST_F(AIPartsTest, NobodyWaitsForEverForAPathSearch) {
    std::array<SearchTurn, 4> askers;
    std::string served;
    for (int i = 0; i < 8; ++i, frame()) {
        bool isFree = true;
        for (int asker = 0; asker < 4; ++asker)
            if (askers[asker].Take([&isFree] { return std::exchange(isFree, false); })) served += concat(asker);
    }
    EXPECT_EQ(served, "01230123");
}

TEST_F(AIPartsTest, WarningsAddUpWhileTheyLast) {
    const HitShape area = HitCircle({}, Vec3::forward, 2, 0);
    AIWarning warnings;
    warnings.Add({-1, false, false, 300, 0.2f, area});
    warnings.Add({7, true, false, 1, 0.2f, area});
    warnings.Add({7, true, false, 150, 0.2f, area});
    EXPECT_EQ(warnings.Value({1, 0, 0}), 450);
    EXPECT_EQ(warnings.Value({3, 0, 0}), 0);
    EXPECT_FALSE(warnings.InMultipleHitArea({}));

    for (int i = 0; i < 20; ++i) warnings.Add({-1, false, true, 1, 0.2f, area});
    frame(0.19f);
    EXPECT_EQ(warnings.Value({}), 464);
    EXPECT_TRUE(warnings.InMultipleHitArea({}));
    frame(0.02f);
    EXPECT_FALSE(warnings.InArea({}));
    warnings.Add({-1, false, false, 5, 0.2f, area});
    EXPECT_EQ(warnings.Value({}), 5);
}

TEST_F(AIPartsTest, ConditionsHoldUpToTheirLimits) {
    const struct {
        const char* word;
        int parameter;
        AISituation passes, fails;
    } cases[] = {
        {"hp", 30, {.hpPercent = 30}, {.hpPercent = 31}},
        {"FIRST", 0, {.isFirstChoice = true}, {}},
        {"DISTANCE", 2500, {.distance = 2.5f}, {.distance = 2.49f}},
        {"DISTANCE", 0, {.distance = 0}, {}},
        {"WDISTANCE", 2500, {.distance = 2.49f}, {.distance = 2.5f}},
        {"TIMEBEFORE", 10, {.seconds = 9.99f}, {.seconds = 10}},
        {"TIMEAFFTER", 10, {.seconds = 10}, {.seconds = 9.99f}},
    };
    AICondition condition;
    for (const auto& [word, parameter, passes, fails] : cases) {
        condition.SetCondition(word, parameter);
        EXPECT_TRUE(condition.CheckCondition(passes)) << word;
        EXPECT_FALSE(condition.CheckCondition(fails)) << word;
    }
    condition.SetCondition("RANDOM", 25);
    int passed = 0;
    for (int i = 0; i < 2000; ++i) passed += condition.CheckCondition({});
    EXPECT_NEAR(passed, 500, 80);
}

TEST_F(AIPartsTest, RecurringConditionsSetTheirCountsBack) {
    setTable(data.mAIBehaviorTable, R"(ID,Condition1,ConditionValue1,Condition2,ConditionValue2
                                       1,"",9,EVERYHP,0
                                       2,EVERYTIMEFOLLOW,5,0,0
                                       3,EVERYTIME,5,HP,100
                                       4,RANGE,5,"",0)");
    const struct {
        int id;
        AIRecurrence before;
        bool passes;
        AIRecurrence after;
    } cases[] = {
        {1, {9, 3}, false, {9, 3}},         {1, {10, 3}, true, {0, 3, true}},   {2, {10, 4.99f}, false, {10, 4.99f}},
        {2, {10, 5}, true, {10, 0, false}}, {3, {10, 5}, false, {10, 0, true}}, {4, {10, 5}, false, {10, 5}},
    };
    for (auto [id, counts, passes, after] : cases) {
        EXPECT_EQ(AIBehavior(id).CheckEveryTimeCondition(counts, 1000), passes) << id;
        EXPECT_EQ(std::tie(counts.damage, counts.seconds, counts.isImmediate),
                  std::tie(after.damage, after.seconds, after.isImmediate))
            << id;
    }
    EXPECT_FALSE(AIBehavior(2).CheckCondition({.seconds = 99}));
    EXPECT_TRUE(AIBehavior(4).CheckCondition({}));
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("row 3: it mixes"), HasSubstr("row 4: \"RANGE\" is no condition")));
}

TEST_F(AIPartsTest, ElitesShareOneSetOrDrawWithoutRepeats) {
    using EType = EliteSkillManager::EType;
    setTable(data.mEliteSkillTable, R"(GroupID,Chances,SkillID1,SkillID2,SkillID3,SkillID4
                                       two,70,1,0,0,0
                                       two,30,2,0,0,0
                                       never,0,3,0,0,0)");
    const auto manager = make<EliteSkillManager>();
    const auto deal = [&](const char* group, EType type) {
        manager->Init(data, group, type);
        std::string sets;
        for (int i = 0; i < 3; ++i) sets += concat(manager->GetSkills()[0]);
        return sets;
    };
    int likelierFirst = 0;
    for (int round = 0; round < 500; ++round) {
        const std::string different = deal("two", EType::Different), same = deal("two", EType::Same);
        ASSERT_THAT(different, AnyOf("122", "211"));
        ASSERT_THAT(same, AnyOf("111", "222"));
        ASSERT_EQ(deal("never", EType{2}), same);
        likelierFirst += different == "122";
    }
    EXPECT_NEAR(likelierFirst, 350, 40);
    EXPECT_EQ(deal("never", EType::Different) + deal("never", EType::Same) + deal("absent", EType::Same), "000000000");
}

TEST_F(AIPartsTest, AZigzagKeepsHeadingForItsEnd) {
    const Vec3 end{30, 0, 10};
    List<Vec3> points;
    States::StateRandom::InsertPoint(points, {}, end);
    ASSERT_GE(points.size(), 8);
    EXPECT_EQ(points.back(), end);
    for (int i = 0; i + 2 < points.size(); ++i) {
        EXPECT_NEAR(distance(points[i], points[i + 1]), 4, 1.001f);
        EXPECT_LE(angleDegrees(points[i + 1] - points[i], end - points[i]), 45.01f);
    }
}

TEST_F(AIPartsTest, ASecretWayOnlyLeadsDown) {
    EXPECT_NEAR(*CharElevatorAI::TryGetLerpY({}, {0, -3, 4}, {1, -1.5f, 2.5f}), -1.74f, 1e-4f);
    EXPECT_FALSE(CharElevatorAI::TryGetLerpY({}, {0, 3, 4}, {0, 0, 2}));
    EXPECT_FALSE(CharElevatorAI::TryGetLerpY({}, {0, -3, 4}, {0, 0, -1}));
    EXPECT_FALSE(CharElevatorAI::TryGetLerpY({1, 1, 1}, {1, 1, 1}, {1, 2, 1}));
}

} // namespace
