/*
 * Covers the lookups that turn skill, effect, pose and sound rows into values for play and
 * display. Tables are set to a few rows chosen for their gaps, such as blank cells, absent
 * columns, unknown ids and repeated levels, and the errors logged are checked along with the
 * results. The final test reads the sample's effects and poses and expects no error.
 */
#include "game/data/rows/SkillRows.h"
#include "tests/support/GameTest.h"

namespace {

class SkillLookups : public GameTest {};

// The value lies on the line through two neighbouring rows, and the index is that of the upper
// one. Effect 1 at level 5 gives 10 + 90 * 4 / 9 = 50; at 11 it gives 100 - 10 / 3, rounded to 97.
// Past the last row its value stays at 90, but below the first the line is extended: effect 2 at
// level 2 gives 50 - 3 * 10 = 20. A single row gives index 0, and two rows at the same level must
// not divide by zero.
TEST_F(SkillLookups, InterpolateAnEffectsValue) {
    setTable(data.mEffectValueTable, R"(ID, LevelInterval, Value
                                        1,  1,  10
                                        1,  10, 100
                                        1,  13, 90
                                        2,  5,  50
                                        2,  10, 100
                                        3,  4,  7
                                        4,  5,  1
                                        4,  5,  9)");
    const struct {
        int id, level, index, value;
    } cases[] = {{1, 1, 1, 10},  {1, 5, 1, 50}, {1, 10, 1, 100}, {1, 11, 2, 97},
                 {1, 20, 2, 90}, {2, 2, 1, 20}, {3, 1, 0, 7},    {4, 3, 1, 1}};
    int index = 0, value = 0;
    for (const auto& each : cases) {
        EXPECT_TRUE(data.TryGetEffectValueIndexAndValue(each.id, each.level, index, value));
        EXPECT_EQ(std::pair(index, value), std::pair(each.index, each.value)) << each.id << " at " << each.level;
    }
    EXPECT_FALSE(data.TryGetEffectValueIndexAndValue(9, 1, index, value));
    EXPECT_FALSE(data.TryGetEffectValueIndexAndValue(1, 0, index, value));
    // A failed lookup clears both outputs, so nothing remains from the last case.
    EXPECT_EQ(std::pair(index, value), std::pair(0, 0));
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("smaller than 1")));
}

// %10 must not be read as %1 and a 0, nor %HPPercent as %HP and a word. At level 6, %1 is halfway
// from 10 to 20, so 15, and %10 is effect 2's 25. The # marks follow the other table: #1 is effect
// 2, while #3 stays as written behind effect 3, which has no value. HP is the first row's 3, not a
// blend.
TEST_F(SkillLookups, FillATipWithoutMistakingOnePlaceholderForAnother) {
    setTable(data.mSkillTable, "ID,SkillTip,EffectID1,EffectID2,EffectID3,EffectID4,EffectID5,EffectID6,EffectID7,"
                               "EffectID8,EffectID9,EffectID10\n"
                               "7,Tip,1,1,1,1,1,1,1,1,1,2");
    setTable(data.mSkillToEffectTable, "ID,EffectID1,EffectID2,EffectID3\n7,2,3,1");
    setTable(data.mEffectTable, "ID,ValueID\n1,11\n2,12\n3,0");
    setTable(data.mEffectValueTable, "ID,LevelInterval,Value,HP,HPPercent\n11,1,10,3,4\n11,11,20,0,0\n12,1,25,0,0");
    setTexts({{"Tip", "%1%%10 #1 #3 %HP/%HPPercent %MaxSkillLevel"}, {"UI80089", "up to %level"}});
    EXPECT_THAT(data.GetSkill(7).EffectIDs, ElementsAre(1, 1, 1, 1, 1, 1, 1, 1, 1, 2, 0, 0, 0, 0));
    // GetSkill has just filled 14 ids from ten columns, with 0 for the absent ones; the tip is
    // made with that leave withdrawn.
    data.mSkillTable.MayLackColumns = false;
    EXPECT_EQ(data.GetItemSkillTip(5, 7, 6), "15%25 25 #3 3/4 up to 5[-]");
}

// A blank skin entry keeps the pose's own take. The short ultimate replaces the third skill alone,
// by the skin's third short take if there is one, else by the pose's, so "c" and "x" and "y" go
// unused there. The trailing space comes from the blank Die take, which stays in the list.
TEST_F(SkillLookups, ListThePosesTakesWithThoseOfASkin) {
    setTable(data.mPoseTable, "ID,Run,Skill1,Skill2,Skill3,Skill3_2,Die\n1,run,s1,s2,s3,short,\"\"");
    List<std::string> takes;
    const auto list = [&](bool shortUlt, const List<std::string>& skin, const List<std::string>& skinShorts) {
        EXPECT_TRUE(data.TryGetPoseList(1, shortUlt, takes, skin, skinShorts));
        return join(takes, " ");
    };
    EXPECT_EQ(list(false, {}, {}), "run s1 s2 s3 ");
    EXPECT_EQ(list(true, {"a", "", "c"}, {}), "run a s2 short ");
    EXPECT_EQ(list(false, {"", "b", "c"}, {"x", "y", "z"}), "run s1 b c ");
    EXPECT_EQ(list(true, {}, {"x", "y", "z"}), "run s1 s2 z ");
    EXPECT_FALSE(data.TryGetPoseList(2, false, takes));
    EXPECT_THAT(takeErrors(), ElementsAre("poseId : 2 is not exist ."));
}

TEST_F(SkillLookups, ReadTheListsOfAnEffect) {
    setTable(data.mEffectTable, "ID,LifeTime,Condition,ConValue,SFX_ID,SFX_ID2\n1,1.5,3;;5,7;,\"\",x");
    const EffectTable effect(1);
    EXPECT_EQ(effect.LifeTime, 1.5f);
    // A blank part becomes -1 and keeps its place, so later parts do not move up.
    EXPECT_THAT(effect.Condition, ElementsAre(3, -1, 5));
    EXPECT_THAT(effect.ConValue, ElementsAre(7, -1));
    // A blank cell, an unreadable one and an absent column all give a single -1; the unreadable
    // one is also logged.
    for (const List<int>& none : {effect.SFX_ID, effect.SFX_ID2, effect.Condition2}) EXPECT_THAT(none, ElementsAre(-1));
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("Effect Error: line 4, column SFX_ID2")));
}

TEST_F(SkillLookups, PutMissingSoundRowsLast) {
    setTable(data.mSFXTable, "ID,SmallMonsterSFX,SoundSE,SoundSEType,TransformType\n3,glow,hum,Loop,AttachTransform");
    const List<Game::SkillSFXTable> rows = data.GetSkillSFXTable({999, -1, 3});
    ASSERT_EQ(rows.size(), 2);
    EXPECT_EQ(rows[0].SFXName + rows[0].SEName + rows[1].SFXName, "glowhum");
    EXPECT_EQ(rows[0].eSEType, Game::ESEType::Loop);
    EXPECT_EQ(rows[0].eTransformType, Game::ETransformType::AttachTransform);
    EXPECT_THAT(takeErrors(), ElementsAre("SkillSFXTable id is not exist ."));
}

TEST_F(SkillLookups, GiveTheRowsOfPassiveAndEliteSkills) {
    setTable(data.mPassiveSkillEffectTable,
             "ID,EffectID,DependenceSkillID,UseDependenceSkillLevel\n1,10,2,0\n1,11,\"\",\"\"");
    List<PassiveSkillEffectTable> rules;
    ASSERT_TRUE(data.TryGetPassiveSkillEffectTableGroup(1, rules));
    // The skill number counts from 1 in the table and from 0 here, so 2 becomes 1 and a blank
    // becomes -1. For the level flag a written 0 means true and a blank means false.
    EXPECT_EQ(std::tuple(rules[0].EffectID, rules[0].DependenceSkillID, rules[0].UseDependenceSkillLevel),
              std::tuple(10, 1, true));
    EXPECT_EQ(std::tuple(rules[1].EffectID, rules[1].DependenceSkillID, rules[1].UseDependenceSkillLevel),
              std::tuple(11, -1, false));
    EXPECT_FALSE(data.TryGetPassiveSkillEffectTableGroup(2, rules));

    setTable(data.mEliteSkillTable, "ID,Chances,SkillID1,SkillID4\nA,30,1,4\nA,70,5,8");
    EXPECT_THAT(data.GetEliteSkillGroup("A")[1].skillIDs, ElementsAre(5, 0, 0, 8));
    EXPECT_THAT(data.GetEliteSkillGroup("a"), IsEmpty());
}

TEST_F(SkillLookups, CanReadEveryEffectAndPoseOfTheSample) {
    for (const int id : data.mEffectTable.GetIDList()) data.GetSkillSFXTable(EffectTable(id).SFX_ID);
    for (const int id : data.mPoseTable.GetIDList()) {
        List<std::string> takes;
        EXPECT_TRUE(data.TryGetPoseList(id, false, takes));
    }
    EXPECT_THAT(takeErrors(), IsEmpty());
}

} // namespace
