#include "engine/widgets/text/Translations.h"
#include "game/battle/flow/rounds/ZephFightingState.h"
#include "tests/support/combat/ClearingTest.h"

namespace {

struct BossTalks {
    int levelID;
    int before, after; ///< what is said when the boss comes, and when it has fallen
    int lines;         ///< of each
};

/// What is said before and after a chapter's last fight, when it is fought for the first time.
class Story : public ClearingTest, public testing::WithParamInterface<BossTalks> {
protected:
    void enterAnew(int levelID) {
        server.order(concat(R"(set stages {")", levelID - 1, R"(":{"Clear":1,"Rank":3}})"));
        reload();
        enterLobby();
        enter(levelID);
    }
    void expectTalk(int talk) {
        for (int line = 1; line <= GetParam().lines; ++line) {
            const std::string words = Translations::text(concat("Talk", talk, "_", line));
            await(words, [] { return isShown("_confirm_Btn"); });
            if (!isShown("_nextMark")) tap("_confirm_Btn");
            runFor(0.5f);
            EXPECT_EQ(replaceAll(textOf("_main_Text2"), "\n", " "), words);
            tap("_confirm_Btn");
            runFor(0.5f);
        }
    }
};

TEST_P(Story, HasTheBossAnswerBeforeTheFightAndTheHeroesAfterIt) {
    enterAnew(GetParam().levelID);
    while (!battle().IsFinalRoom()) leaveRoomEarly();
    expectTalk(GetParam().before);
    await("The last blow", [] { return takeAll(EICtrlType::Monster), battle().FightState->IsFinalMissionComplete; });
    expectTalk(GetParam().after);
    clearTheRest();
}

INSTANTIATE_TEST_SUITE_P(Chapters, Story,
                         testing::Values(BossTalks{100308, 1012, 1013, 2}, BossTalks{100408, 1015, 1016, 3}),
                         [](const auto& talks) { return concat(talks.param.levelID); });

} // namespace
