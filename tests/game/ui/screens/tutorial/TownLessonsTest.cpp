#include "tests/support/tutorial/TownLessonTest.h"

namespace {

using TownLessons = TownLessonTest;

TEST_P(TownLessons, LeadAPlayerWhoFollowsTheFingerToTheirEnd) {
    obeyToTheEnd();
    EXPECT_TRUE(guide.IsInFinishList(GetParam().id) || !guide.m_listType.front().m_bSave);
    expectFreedom();
    EXPECT_EQ(deeds(), GetParam().request ? 1 : 0);
}

INSTANTIATE_TEST_SUITE_P(, TownLessons, testing::ValuesIn(townLessons()), TownLessonTest::nameOf);

} // namespace
