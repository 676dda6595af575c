/*
 * Checks how a monster's profile is put together from its base row and the rows for difficulty,
 * race and art, which are picked by parts of its ID. The constructor does all the work and takes
 * an optional skill group; a plain ID uses the base row alone. A second constructor builds the
 * same profile from a row of the object table.
 */
#include "game/data/rows/MonsterInfo.h"
#include "tests/support/GameTest.h"

namespace {

class MonsterProfiles : public GameTest {
protected:
    MonsterProfiles() {
        // The 9s in the speed and size columns must not appear in a scaled profile, where art and
        // race supply these values.
        setTable(data.mMonsterTable, R"(
            ID,   ModelName, PoseID, MinHP, MaxHP, Str, Vit, Agi, GrowStr, GrowVit, AttrAD, AttrAR, Aspeed, Mspeed, Bodysize, Skill01, Skill04
            2456, Orc,       7,      100,   200,   10,  4,   -1,  1,       1,       20,     5,      9,      9,      9,        11,      14)");
        setTable(data.mMonsterDifficultyTable, R"(ID,  MinHP, MaxHP, Str, Vit, GrowStr, GrowVit, AttrAD, AttrAR
                                                  123, 20,    40,    5,   1,   0.5,     -3,      10,     -20)");
        setTable(data.mMonsterRaceTable,
                 R"(ID,   MinHP, MinHPRate, MaxHP, MaxHPRate, Str, Vit, Agi, GrowStr, AttrAD, Aspeed, Mspeed
                                            2456, 1.5,   1,         1,     1.5,       1.5, 0.5, 2.5, 0.25,    3,      2,      0.5)");
        setTable(data.mMonsterArtTable, "ID,PoseID,Aspeed,Mspeed,Bodysize\n1456,8,0.75,4,1.25");
        setTable(data.mSkillGroupTable, "ID,Skill02\n5,52");
    }
};

TEST_F(MonsterProfiles, AreScaledByDifficultyRaceAndArt) {
    // The ID picks difficulty 123, base and race 2456, and art 1456. Difficulty is added before
    // race multiplies: Str is (10 + 5) * 1.5 and MinHP is (100 + 20) * 1.5.
    const Game::MonsterInfo orc(1'232'456, 0, data);
    EXPECT_EQ(std::tuple(orc.m_ID, orc.m_ModelName, orc.m_PoseID), std::tuple(1'232'456, "Orc", 8));
    // 22.5, 2.5 and -2.5 all round away from zero.
    EXPECT_EQ(std::tuple(orc.m_Str, orc.m_Vit, orc.m_Agi), std::tuple(23, 3, -3));
    // Race growth is added, not multiplied: 1 + 0.5 + 0.25. Vit growth would be 1 - 3 = -2 and
    // stops at 0.
    EXPECT_EQ(std::tuple(orc.m_StrUp, orc.m_VitUp), std::tuple(1.75f, 0.f));
    // Race AD is added as well, 20 + 10 + 3, and AR may fall below zero.
    EXPECT_EQ(std::tuple(orc.m_AD, orc.m_AR), std::tuple(33, -15));
    // Art speeds are multiplied by those of the race: 0.75 * 2 and 4 * 0.5.
    EXPECT_EQ(std::tuple(orc.m_AttackSpeed, orc.m_MoveSpeed, orc.m_BodySize, orc.m_RecoilSpeed),
              std::tuple(1.5f, 2.f, 1.25f, 1.f));
    // The attributes give 92 + 24 - 9 = 107, so the most is 240 + (107 + 240) / 2.
    EXPECT_EQ(std::tuple(orc.m_MinHP, orc.m_MaxHP), std::tuple(180, 414));
    EXPECT_THAT(orc.m_iSkillID, ElementsAre(11, 0, 0, 14));
}

TEST_F(MonsterProfiles, OfAPlainIdAreTheBaseRow) {
    const Game::MonsterInfo orc(2456, 5, data);
    EXPECT_EQ(std::tuple(orc.m_ID, orc.m_PoseID, orc.m_MinHP, orc.m_Str, orc.m_BodySize),
              std::tuple(2456, 7, 100, 10, 9.f));
    // Skill group 5 replaces the monster's own skills as a whole, so even the first is 0. Group 6
    // has no row, and the monster's own skills remain.
    EXPECT_THAT(orc.m_iSkillID, ElementsAre(0, 52, 0, 0));
    EXPECT_EQ(Game::MonsterInfo(2456, 6, data).m_iSkillID[0], 11);
    // An unknown monster yields a zeroed profile.
    EXPECT_EQ(Game::MonsterInfo(-1, 0, data).m_AttackSpeed, 0);
    EXPECT_EQ(Game::MonsterInfo::GetNewMonsterTableKey(2'051'234), 1234);
    EXPECT_EQ(Game::MonsterInfo::GetNewMonsterTableKey(51'234), 51'234);
}

TEST_F(MonsterProfiles, OfObjectsComeFromTheObjectTable) {
    setTable(data.mObjectTable, "ID,ModelName,MainAttr,MaxHP,Bodysize,Str\n3,Barrel,4,12,0.5,much");
    const Game::MonsterInfo barrel(data.mObjectTable.m_mapEntry[3]);
    EXPECT_EQ(std::tuple(barrel.m_ID, barrel.m_ModelName, barrel.m_eMainAttr, barrel.m_MaxHP, barrel.m_BodySize,
                         barrel.m_RecoilSpeed),
              std::tuple(3, "Barrel", EMainAttr::Vit, 12, 0.5f, 1.f));
    // The unreadable Str is logged, and the other columns are still read.
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("Object 3, column Str")));
}

} // namespace
