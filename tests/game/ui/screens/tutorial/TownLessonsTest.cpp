/*
 * Runs every town lesson as a test of its own, obeying the pointing finger to the end and then
 * checking that the guide is over, the player is free and the server has counted the requested
 * deed.
 */
#include "tests/support/tutorial/TownLessonTest.h"

namespace {

using TownLessons = TownLessonTest;

TEST_P(TownLessons, LeadAPlayerWhoFollowsTheFingerToTheirEnd) {
    EXPECT_FALSE(isShown("DungeonBtn/Finger"));
    obeyToTheEnd();
    // A lesson whose first entry has m_bSave unset needn't appear in the finish list.
    EXPECT_TRUE(guide.IsInFinishList(GetParam().id) || !guide.m_listType.front().m_bSave);
    expectFreedom();
    EXPECT_EQ(deeds(), GetParam().request ? 1 : 0);
    EXPECT_FALSE(guide.IsNewGuide());
    EXPECT_EQ(isShown("DungeonBtn/Finger"), player.Level() < data.GetSettingInt("NewGuideFingerEnd"));
}

INSTANTIATE_TEST_SUITE_P(, TownLessons, testing::ValuesIn(townLessons()), TownLessonTest::nameOf);

} // namespace
