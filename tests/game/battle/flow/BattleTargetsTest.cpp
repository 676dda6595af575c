#include "game/battle/ai/core/iAI.h"
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/monster/BossKind.h"
#include "game/battle/characters/monster/NPCController.h"
#include "game/battle/dungeon/navigation/GridSystem.h"
#include "game/battle/flow/rounds/ZephFightingState.h"
#include "tests/game/battle/flow/PartyTest.h"

namespace {

using BattleTargetsTest = PartyTest;

TEST_F(BattleTargetsTest, AggroBeatsDistanceAndBossesGoblinsAndArchersEndTheSearch) {
    struct Foe {
        float distance;
        int aggro = 0, kind = BossKind::Ordinary;
        bool shoots = false;
    };
    struct Case {
        const char* name;
        std::array<Foe, 2> foes;
        int chosen; ///< -1 for nobody
        bool playsByItself = false;
    };
    const Case cases[] = {
        {"the nearer", {{{4}, {2}}}, 1},
        {"the first of equals", {{{3}, {3}}}, 0},
        {"out of range", {{{5}, {9}}}, -1},
        {"aggro from afar", {{{1}, {50, 10}}}, 1},
        {"aggro before a nearer one", {{{50, 10}, {1}}}, 0},
        {"a boss in range", {{{1}, {4, 0, BossKind::Boss}}}, 1},
        {"a boss out of range", {{{1}, {6, 0, BossKind::Boss}}}, 0},
        {"the goblin", {{{1}, {4, 0, BossKind::Goblin}}}, 1},
        {"an archer, for the AI", {{{1}, {30, 0, BossKind::Ordinary, true}}}, 1, true},
        {"an archer, for the player", {{{1}, {30, 0, BossKind::Ordinary, true}}}, 0},
    };
    enter();
    ASSERT_TRUE(runUntil([] { return battle().Monsters().size() >= 2 && battle().Monsters()[1]->CanInterAct(); }));
    const ActorList foes{battle().Monsters()[0], battle().Monsters()[1]};

    for (const Case& each : cases) {
        for (int i = 0; i < 2; ++i) {
            CharController& foe = *foes[i].as<CharController>();
            foe.SetPosition({each.foes[i].distance, 0, 0});
            foe.CharAttr()->m_oriIntAttr.SetValue(Game::CharIntAttrType::Aggro, each.foes[i].aggro);
            foe.CharAttr()->SetValue(CharacterAttribute::BaseData::Boss, each.foes[i].kind);
            foe.CharAnimation()->HasFlyItem = each.foes[i].shoots;
        }
        hero()->AI->setEnabled(each.playsByItself);
        const Ref<IController> target =
            battle().SelectNearestTarget(*hero(), {}, false, foes, 5, true, true, true, true);
        EXPECT_EQ(foes.indexOf(target), each.chosen) << each.name;
    }
    EXPECT_EQ(battle().SelectNearestEnemyCampTarget(*foes[1], false, 0.01f), hero()) << "a monster always has a target";
}

TEST_F(BattleTargetsTest, FreePlacesLieInTheRingOrFallBackOnItsCentre) {
    enterPeacefully();
    const Vec3 centre = hero()->Position();
    for (int i = 0; i < 30; ++i) {
        const Vec3 place = battle().CountMonsterPostion(12, 6, centre);
        const float reach = std::max(std::abs(place.x - centre.x), std::abs(place.z - centre.z));
        EXPECT_THAT(reach, testing::AllOf(testing::Ge(2.5f), testing::Le(7.f)));
        EXPECT_FALSE(battle().GridSystem()->IsObstacle(place));
    }
    constexpr Vec3 offTheGrid{500, 0, 500};
    EXPECT_EQ(battle().CountMonsterPostion(12, 6, offTheGrid), offTheGrid);
    hero()->SetPosition(offTheGrid);
    ZephMainController::ChangePCRandomPosition(*hero(), 3);
    EXPECT_EQ(hero()->Position(), offTheGrid);
}

TEST(BattleKitingTest, PrefersAPlaceAheadAndElseTakesAny) {
    constexpr Vec3 behind{0, 0, -1}, ahead{0, 0, 1};
    for (int i = 0; i < 10; ++i)
        EXPECT_EQ(ZephMainController::TryGetKitePosition({behind, behind, ahead}, {}, Vec3::forward), ahead);
    EXPECT_EQ(ZephMainController::TryGetKitePosition({behind}, {}, Vec3::forward), behind);
    EXPECT_FALSE(ZephMainController::TryGetKitePosition({}, {}, Vec3::forward));
}

} // namespace
