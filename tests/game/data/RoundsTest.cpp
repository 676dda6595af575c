/*
 * Builds rounds from small tables set in each test and checks the enemies, monsters and mission
 * parameters that come out. A round is constructed from its id, and Init then fills in its
 * enemies, drawing on a record of random groups that the caller keeps. The later tests cover level
 * lookups that read neighbouring tables, and the last one walks the sample rounds.
 */
#include "game/data/rows/ArenaScoreTable.h"
#include "game/data/rows/EnemyInfo.h"
#include "game/data/rows/FContentTable.h"
#include "game/data/rows/FTutorialTable.h"
#include "game/data/rows/LevelFightData.h"
#include "game/data/rows/MonsterInfo.h"
#include "game/data/rows/RoundInfo.h"
#include "game/model/battle/BattleInfo.h"
#include "tests/support/BareScene.h"
#include "tests/support/GameTest.h"

namespace {

class Rounds : public GameTest {
protected:
    // The caller's randomGroups is changed by Init, so rounds made with the same one share their
    // draws.
    static Ref<Game::RoundInfo> roundOf(std::int64_t id, Game::RoundInfo::RandomGroups& randomGroups) {
        const auto round = make<Game::RoundInfo>(id);
        round->Init(randomGroups);
        return round;
    }
    List<int> monstersOf(std::int64_t roundID) {
        List<int> ids;
        const Ref<Game::RoundInfo> round = roundOf(roundID, groups);
        for (const Ref<Game::EnemyInfo>& enemy : round->enemyInfos) ids.add(enemy->m_MonsterInfo->m_ID);
        return ids;
    }

    Game::RoundInfo::RandomGroups groups;
};

// The two digits after the leading one of a monster id carry the difficulty: at 2, 1230456 becomes
// 1020456, while 0 leaves the id as it is. 5001 turns into -1 at difficulty 2 but is kept at 0. A
// monster id in QuestParam is converted the same way.
TEST_F(Rounds, BringTheirMonstersToTheDifficultyOfTheBattle) {
    setTable(data.mRoundTable, "ID,Group,Difficulty,QuestParam\n1,9,2,1230456\n2,9,0,-1");
    setTable(data.mEnemyTable, "ID,MonsterID,CampType\n9,1230456,1\n9,1230456,0\n9,5001,2");
    EXPECT_THAT(monstersOf(1), ElementsAre(1'020'456, 1'020'456, -1));
    EXPECT_THAT(monstersOf(2), ElementsAre(1'230'456, 1'230'456, 5001));
    EXPECT_EQ(roundOf(1, groups)->m_MissionParams[1], 1'020'456);

    const Ref<SceneObject> host = SceneObject::create("Main");
    host->tag = "main_control";
    const Ref<BareScene> scene = host->add<BareScene>();
    const Ref<BattleInfo> session = BattleInfo::Instance();
    session->m_aramDifficulty = 4;
    session->e_aramDifficulty = 5;
    // In this battle type the two sides differ: the CampType 1 enemy takes m_aramDifficulty
    // (1040456) and the CampType 0 enemy takes e_aramDifficulty (1050456), both overriding the
    // row's 2.
    scene->type = Game::BattleType::ARAMStory;
    EXPECT_THAT(monstersOf(1), ElementsAre(1'040'456, 1'050'456, -1));
    // Until exDifficulty is set the id stays unconverted; the row's difficulty of 2 is not used as
    // a fallback.
    scene->type = Game::BattleType::Expedition;
    EXPECT_EQ(monstersOf(1).front(), 1'230'456);
    session->exDifficulty = 7;
    EXPECT_EQ(monstersOf(1).front(), 1'070'456);
    EXPECT_EQ(Game::RoundInfo(1).difficulty, 7);
}

// Group ids above 32 bits have to survive the draw, and MaxEnemy must come from the same row as
// the group: 5000000002 goes with 2.
TEST_F(Rounds, DrawEachVariantOnce) {
    setTable(data.mRoundTable, "ID,Group,RandomGroupID,MaxEnemy\n1,99,1,0\n2,99,2,0");
    setTable(data.mRoundRandomDataTable,
             "ID,Group,MaxEnemy,QuestParam2\n1,5000000001,1,1\n1,5000000002,2,2\n1,5000000003,3,3");
    List<std::int64_t> drawn;
    for (int i = 0; i < 3; ++i) {
        const Ref<Game::RoundInfo> round = roundOf(1, groups);
        EXPECT_EQ(round->m_EnemyGroupID, 5'000'000'000 + round->m_MaxEnemy);
        drawn.add(round->m_MissionParams[2]);
    }
    EXPECT_THAT(drawn, testing::UnorderedElementsAre(1, 2, 3));
    // All three variants are used up by now, so the round falls back to its own Group, 99, and
    // logs it. Round 2 names a random group without rows and ends the same way with another
    // message.
    EXPECT_EQ(roundOf(1, groups)->m_EnemyGroupID, 99);
    EXPECT_EQ(roundOf(2, groups)->m_EnemyGroupID, 99);
    EXPECT_THAT(takeErrors(),
                ElementsAre("RoundRandomData ID : 1 is not enough", "RoundRandomData ID : 2 is not exist ."));
}

// The second argument picks the row within enemy group 9. PlaceType 2 reads the position, 1
// ignores a valid one without complaint, and 3 reports the two-part value and stays at the origin.
TEST_F(Rounds, PlaceAnEnemyOnlyWhereItsKindOfPlaceAsksForIt) {
    setTable(data.mEnemyTable, "ID,PlaceType,Position\n9,2,1;2.5;-3\n9,1,1;2;3\n9,3,1;2");
    EXPECT_EQ(Game::EnemyInfo(9, 0).position, (Vec3{1, 2.5f, -3}));
    EXPECT_EQ(Game::EnemyInfo(9, 1).position, Vec3());
    EXPECT_EQ(Game::EnemyInfo(9, 2).position, Vec3());
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("can't decode")));
}

// Round ids are the dungeon id followed by two digits, so 30000000 leads to 3000000001 and on. The
// slot is matched against MonsterIcon, or against MonsterIcon_expedition for the level group of
// type 40, which is why slot 2 gives monster 12 and then 11. Icon 3 belongs to round 3000000004,
// which the lookup does not reach.
TEST_F(Rounds, ShowTheirMonstersBySlot) {
    setTable(data.mLevelGroupTable, "ID,Type\n1001,10\n4001,40");
    setTable(data.mDungeonGroup, "ID,Dungeon\n100101,30000000\n400101,30000000");
    setTable(data.mRoundTable, "ID,Group\n3000000001,8\n3000000002,9\n3000000004,7");
    setTable(data.mEnemyTable, "ID,MonsterID,ContentID,ContentTipID,MonsterIcon,MonsterIcon_expedition\n8,11,1,91,1,"
                               "2\n9,12,2,92,2,1\n7,13,3,93,3,3");
    EXPECT_EQ(data.getEnemyID(100101, 2), (TableContent{{"MonID", "12"}, {"MonName", "M2"}, {"MonTip", "92"}}));
    EXPECT_EQ(data.getEnemyID(400101, 2).at("MonID"), "11");
    EXPECT_THAT(data.getEnemyID(100101, 3), IsEmpty());
}

TEST_F(Rounds, ComeWithTheLevelsOtherRows) {
    setTable(data.mLevelTable, "ID,EnemyID2,EnemyRate2,AI2,LevelCharPower\n1,50,30,4,900");
    const Game::LevelFightData fight = data.GetLevelFightData(1);
    // EnemyID2 and its companion columns land at index 1, as the list counts from zero.
    const auto& common = fight.m_CommonEnemyList[1];
    EXPECT_EQ(std::tuple(common.m_ID, common.m_Chance, common.m_AI, fight.LevelCharPower),
              std::tuple(50, 30.f, 4, 900));
    EXPECT_EQ(data.GetLevelFightData(2).LevelCharPower, 0);
    EXPECT_THAT(takeErrors(), ElementsAre("2 is not exist ."));

    setTable(data.mFTutorialTable, "ID,Timing,TimingArg,FContentID\n1,2,5000000001,6");
    setTable(data.mFContentTable, "ID,Task\n6,1\n6,3");
    EXPECT_EQ(data.GetFContents(data.GetFTutorial(1)[0]->FContentID)[1]->eTask, FContentTable::ETask::Walk);

    setTable(data.mArenaScore, "ID,Score\n1,5");
    List<ArenaScoreTable> scores;
    EXPECT_TRUE(data.TryGetArenaScoreTables(1, scores));
    EXPECT_EQ(std::pair(scores[0].Score, scores[0].Acter), std::pair(5, ArenaScoreTable::EActerType::All));
    EXPECT_FALSE(data.TryGetArenaScoreTables(2, scores));
}

TEST_F(Rounds, OfTheSampleAllHaveMonstersThatCanFight) {
    for (const std::int64_t id : data.mRoundTable.GetIDList()) {
        // Without this, sample rounds sharing a random group could use up its variants and fall
        // back to their plain group.
        groups.clear();
        const Ref<Game::RoundInfo> round = roundOf(id, groups);
        for (const Ref<Game::EnemyInfo>& enemy : round->enemyInfos) {
            const Game::MonsterInfo& monster = *enemy->m_MonsterInfo;
            EXPECT_TRUE(monster.m_MinHP > 0 && monster.m_MaxHP >= monster.m_MinHP && monster.m_BodySize > 0)
                << id << ": " << monster.m_ID;
        }
    }
}

} // namespace
