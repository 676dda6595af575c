#include "game/foundation/CWaitMachine.h"
#include "tests/support/EngineTest.h"

namespace {

class WaitMachineTest : public EngineTest {
protected:
    WaitMachineTest() {
        machine->m_fnOnFinished = {nullptr, [this] { ++finishes; }};
    }

    void addSlowLoaders(int count) {
        for (int i = 0; i < count; ++i) machine->AddFunction({nullptr, [this](Completion done) { started.add(done); }});
    }
    void report(int loader) { Completion(started[loader]).callIfSet(); }

    Ref<CWaitMachine> machine = CWaitMachine::CreateInstance(true);
    List<Completion> started;
    int finishes = 0;
};

TEST_F(WaitMachineTest, FinishesOnceWithTheLastReportAndRemovesItself) {
    addSlowLoaders(3);
    machine->AddFunction(nullptr);
    machine->Active(true);
    ASSERT_EQ(started.size(), 3);

    for (const int loader : {2, 0, 0}) report(loader);
    EXPECT_EQ(finishes, 0);
    report(1);
    EXPECT_EQ(finishes, 1);

    report(1);
    frame();
    report(2);
    EXPECT_EQ(finishes, 1);
    EXPECT_FALSE(World::find("CWaitMachine"));
}

TEST_F(WaitMachineTest, OneAfterAnother) {
    addSlowLoaders(3);
    machine->Active(false);
    for (int loader = 0; loader < 3; ++loader) {
        ASSERT_EQ(started.size(), loader + 1);
        EXPECT_EQ(finishes, 0);
        report(loader);
    }
    EXPECT_EQ(finishes, 1);
}

TEST_F(WaitMachineTest, FinishesInsideTheStartWhenThereIsNothingToWaitFor) {
    for (const bool allAtOnce : {true, false})
        for (const int loaders : {0, 3}) {
            finishes = 0;
            const Ref<CWaitMachine> quick = CWaitMachine::CreateInstance(allAtOnce);
            for (int i = 0; i < loaders; ++i) quick->AddFunction({nullptr, [](const Action& done) { done(); }});
            quick->m_fnOnFinished = machine->m_fnOnFinished;
            quick->Active(allAtOnce);
            EXPECT_EQ(finishes, 1) << allAtOnce << loaders;
        }
}

TEST_F(WaitMachineTest, FailuresAreToldWhenAllHaveReported) {
    List<std::string> told;
    machine->m_fnOnFailed = {nullptr, [&told](const List<std::string>& reasons) { told = reasons; }};
    machine->AddFunction([](Completion) { throw Fault("broken"); });
    addSlowLoaders(2);
    machine->Active(true);
    started[0].Fail("refused");
    EXPECT_THAT(told, IsEmpty());
    report(1);

    EXPECT_THAT(told, ElementsAre(HasSubstr("fault"), "refused"));
    EXPECT_EQ(finishes, 0);
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("broken")));
}

TEST_F(WaitMachineTest, AFailureThatNobodyAsksForIsLoggedAndHoldsNothingUp) {
    machine->AddFunction([](Completion done) { done.Fail("refused"); });
    machine->Active(true);

    EXPECT_EQ(finishes, 1);
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("refused")));
}

} // namespace
