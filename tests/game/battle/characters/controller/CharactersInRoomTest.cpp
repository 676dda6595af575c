#include "game/battle/ai/core/iAI.h"
#include "game/battle/characters/actors/MovableCharacter.h"
#include "game/battle/characters/monster/BossKind.h"
#include "game/battle/characters/monster/NPCController.h"
#include "game/battle/characters/monster/ReRagdoll.h"
#include "game/battle/contents/traps/TrapInterface.h"
#include "game/battle/session/PauseController.h"
#include "game/data/bsc/BscData.h"
#include "game/data/rows/EnemyInfo.h"
#include "game/data/rows/MonsterInfo.h"
#include "game/fx/cameras/SmoothFollow.h"
#include "tests/support/RoomContentsTest.h"

// What characters do only with a battle around them.

namespace {

class CharactersInRoom : public RoomContentsTest {
protected:
    /// An imp in the middle of its entrance. A boss is in the boss view.
    Ref<NPCController> bring(Vec3 offset, int bossKind = BossKind::Ordinary) {
        const auto entry = make<Game::EnemyInfo>();
        entry->m_MonsterID = 1011001;
        entry->m_MonsterInfo = data.GetMonsterInfo(entry->m_MonsterID);
        entry->m_AI = 1;
        entry->m_Camp = CampType::EnemyCamp;
        entry->m_Boss = bossKind;
        entry->m_ViewMode = BossKind::IsBoss(bossKind);
        CharMaker::StockMonsters(*entry->m_MonsterInfo, 1);
        const Ref<NPCController> monster = battle().CreateEnemy(entry, false, 1);
        monster->PlaceAt(middle + offset);
        return monster;
    }
    /// Whether a step from there to the middle would meet somebody of the other side.
    bool isBlockedBySomebody(CharController& walker, Vec3 offset) const {
        MovableCharacter::Contacts contacts;
        return walker.movable->ViewModeCollisionCheck(middle + offset, -offset, contacts);
    }
};

TEST_F(CharactersInRoom, APressIsAnsweredInTheFrameAfterIt) {
    play("press j");
    EXPECT_TRUE(hero()->CharAnimation()->IsPlayingAttack());
}

TEST_F(CharactersInRoom, AMonstersAIWaitsOutItsEntranceEvenWhenThatIsCutShort) {
    const Ref<NPCController> imp = bring({0, 0, 4});
    CharAnimation& motions = *imp->CharAnimation();
    ASSERT_TRUE(motions.IsPlayingIn());
    const float seconds = motions.GetAnimationUsingTime(motions.PlayingAnimationID());
    motions.ResetToWait();
    runFor(seconds - 0.1f);
    EXPECT_FALSE(imp->AI->isEnabled());
    runFor(0.2f);
    EXPECT_TRUE(imp->AI->isEnabled());
}

TEST_F(CharactersInRoom, TheHeroWalksOnFromWhereABossEntranceHasSetItDown) {
    CharAnimation& boss = *bring({0, 0, 4})->CharAnimation();
    boss.run(boss.WaitToPCBack());
    EXPECT_THAT(hero()->Position(), IsNear(Vec3{1.25f, 0.1f, -4.61f}));
    EXPECT_THAT(hero()->movable->GetCurrPos(), IsNear(hero()->Position()));
}

TEST_F(CharactersInRoom, OnlyInABossFightTheSidesBlockEachOtherAndNeverByAHeroInReserve) {
    const Vec3 aside{3, 0, 0};
    EXPECT_FALSE(isBlockedBySomebody(*bring(aside), aside));

    const Ref<NPCController> boss = bring(aside, BossKind::Boss);
    ASSERT_TRUE(battle().Boss);
    EXPECT_TRUE(isBlockedBySomebody(*boss, aside));
    hero()->PlaceAt(middle - aside);
    EXPECT_FALSE(isBlockedBySomebody(*boss, aside)) << "the rest of the party was last seen there";
    boss->PlaceAt(middle);
    EXPECT_TRUE(isBlockedBySomebody(*hero(), -aside));
}

TEST_F(CharactersInRoom, AShakeThatNeedsABlowComesOnlyWithinNineFramesOfOne) {
    const Ref<BscFrameData> event = make<BscFrameData>();
    event->IP1 = event->IP3 = 1;
    event->FP2 = event->FP4 = event->FP5 = event->FP7 = 0.1f;
    const auto shakesFor = [&](CharController& character) {
        character.OnEventCameraShake2_(*event);
        return battle().MainCameraCtrl->shaking();
    };
    const Ref<NPCController> imp = bring({0, 0, 4});
    EXPECT_FALSE(shakesFor(*hero()));
    hit(imp, 1);
    frames(10);
    EXPECT_FALSE(shakesFor(*hero()));
    hit(imp, 1);
    frames(9);
    EXPECT_FALSE(shakesFor(*imp));
    EXPECT_TRUE(shakesFor(*hero()));
}

TEST_F(CharactersInRoom, AShotThatNeedsATargetWaitsForOneAndAnEffectThatIsNoProjectileIsNamed) {
    const Ref<BscFrameData> event = make<BscFrameData>();
    event->IP15 = 1;
    event->SP2 = "sfx_HPheal_01";
    for (const Ref<IController>& thing : ActorList(actors().DObjects())) actors().RemoveController(thing);
    hero()->OnEventFlyItem_(*event);
    EXPECT_FALSE(event->isFlyItem);

    bring({0, 0, 4});
    hero()->OnEventFlyItem_(*event);
    EXPECT_TRUE(event->isFlyItem);
    EXPECT_THAT(takeErrors(), testing::ElementsAre(testing::HasSubstr("must have a <ProjectileComponent>")));
}

TEST_F(CharactersInRoom, AHeroWhoStrikesAHeroUnderATowerDrawsItsFire) {
    const Ref<SceneObject> model = instantiate("Model/Trap/Tower_Gloam");
    model->setPosition(middle + Vec3{3, 0, 0});
    CharMaker::InitTrap(model, false, 1, record("", 0));
    const Ref<TrapController> tower = model->get<TrapController>();
    const Ref<PCController> victim = actors().PCTeam[1].as<PCController>(),
                            second = actors().PCTeam[2].as<PCController>();

    victim->InterAct_ARAMHeros({.m_Activer = hero()});
    EXPECT_TRUE(hero()->IsMarkedAttackFirst && hero()->IsTowerAttackFirst);
    EXPECT_EQ(tower->Target, hero());
    victim->InterAct_ARAMHeros({.m_Activer = second});
    EXPECT_EQ(tower->Target, hero()) << "it stays with the one who began";

    tower->SetHP(0);
    EXPECT_FALSE(CharController::CheckInAnyTowerRange(*hero()));
}

TEST_F(CharactersInRoom, WhereRagdollsAreOnABodyTumblesAndStillGoesBackToThePool) {
    PauseController::Instance()->FPSSpeed = 3;
    battle().Flag_DieRagdoll = true;
    Ref<NPCController> fallen;
    // One in five dies by its motion all the same.
    for (int tries = 0; tries < 20 && !fallen; ++tries) {
        const Ref<NPCController> imp = bring({0, 0, 4});
        imp->ResetToWait();
        frames(2);
        hit(imp);
        frames(2);
        if (imp->m_ReRagdool->m_State == ReRagdoll::RegagdollState::Ragdoll) fallen = imp;
    }
    ASSERT_TRUE(fallen);
    runFor(0.4f);
    screenshot("Ragdoll");
    await("Its release", [&] { return fallen->isPooled; }, 5);
    EXPECT_EQ(fallen->m_ReRagdool->m_State, ReRagdoll::RegagdollState::Animation);
}

} // namespace
