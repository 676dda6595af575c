/*
 * Follows a pooled monster from its creation through staggering, floating, being caught and
 * dissolving until it is back in the pool. The fixture stocks a single Gloam_Imp, and bring()
 * takes it out, sets it at (10, 0, 10) and registers it with the controllers. With only one body
 * in stock, idle() tells whether it has been returned, and the next bring() yields that same body.
 * This is how the tests find out whether anything of an earlier life is carried over.
 */
#include "game/battle/characters/monster/NPCController.h"

#include "engine/render/Material.h"
#include "engine/render/SkinRenderer.h"
#include "game/battle/ai/core/iAI.h"
#include "game/battle/characters/monster/NPCPool.h"
#include "game/data/rows/EnemyInfo.h"
#include "game/data/rows/MonsterInfo.h"
#include "game/fx/rendering/Renderable.h"
#include "game/fx/rendering/ShaderSettings.h"
#include "tests/support/FieldTest.h"

namespace {

class NPCControllerTest : public FieldTest {
protected:
    using enum AnimationID;

    // The order matters: the pool needs its folder and the profile its model name before
    // StockMonsters is called. The count of 1 is what the tests about returning and reusing rely
    // on.
    NPCControllerTest() {
        pool->ParentFolder = &pool->object();
        field().rim = Material::withShader("Toon Shader/Toon Detail");
        field().dead = make<Material>(ShaderSettings::dissolve());
        profile->m_ModelName = "Gloam_Imp";
        profile->m_PoseID = 1001;
        profile->m_MinHP = profile->m_MaxHP = 100;
        CharMaker::StockMonsters(*profile, 1);
    }

    // Returns null when the pool has no body left, which a test below uses on purpose.
    Ref<NPCController> bring(int bossKind = 0) {
        const auto entry = make<Game::EnemyInfo>();
        entry->m_MonsterInfo = profile;
        entry->m_Camp = CampType::EnemyCamp;
        entry->m_Boss = bossKind;
        entry->m_AI = 1;
        const Ref<NPCController> monster = CharMaker::CreateMonster(entry, false, 0);
        if (!monster) return nullptr;
        monster->eICtrlType = EICtrlType::Monster;
        monster->PlaceAt({10, 0, 10});
        scene->iCtrlManager->AddController(monster);
        return monster;
    }
    int idle() const { return pool->GetPoolCount("Gloam_Imp"); }

    const Ref<NPCPool> pool = SceneObject::create("Pool")->add<NPCPool>();
    const Ref<Game::MonsterInfo> profile = make<Game::MonsterInfo>();
    const InterActiveInfo shove{.m_AnimationID = HIT_BACK, .m_fDistance = 2, .m_vForward = Vec3::right};
};

TEST_F(NPCControllerTest, StaggersUnlessInvincibleOrGuardedByItsGauge) {
    const Ref<NPCController> imp = bring();
    imp->CharAnimation()->Invincible = true;
    strike(*imp, 1, shove);
    imp->CharAnimation()->Invincible = false;
    imp->CharAttr()->SetValue(CharacterAttribute::BaseData::Resist, 5);
    strike(*imp, 1, shove);
    // Both blows so far, one against Invincible and one against a Resist of 5, must have left the
    // motion and the place unchanged.
    runFor(0.2f);
    EXPECT_EQ(imp->CharAnimation()->PlayingAnimationID(), WAIT);
    EXPECT_THAT(imp->Position(), IsNear(Vec3{10, 0, 10}));

    imp->CharAttr()->SetResist(0);
    strike(*imp, 1, shove);
    EXPECT_EQ(imp->CharAnimation()->PlayingAnimationID(), HIT_BACK);
    runFor(1);
    EXPECT_THAT(imp->Position(), IsNear(Vec3{12, 0, 10}));

    imp->ForceBreakSkill = true;
    // With ForceBreakSkill set, even a blow without a motion of its own pushes by 0.5, from x = 12
    // to 12.5.
    strike(*imp, 1, {.m_AnimationID = NONE, .m_vForward = Vec3::right});
    runFor(1);
    EXPECT_THAT(imp->Position(), IsNear(Vec3{12.5f, 0, 10}));
}

TEST_F(NPCControllerTest, ABlowKeepsAnAirborneOneUpForAnotherRoundAndNeverLaunchesARootedOne) {
    const Ref<NPCController> imp = bring();
    const InterActiveInfo launch{.m_AnimationID = HIT_AIR_UP};
    const auto playing = [&] { return imp->CharAnimation()->PlayingAnimationID(); };
    for (const int blowsInTheAir : {0, 2}) {
        strike(*imp, 1, launch);
        EXPECT_EQ(playing(), HIT_AIR_UP);
        ASSERT_TRUE(runUntil([&] { return playing() == HIT_AIR_STAY; }));
        for (int blow = 0; blow < blowsInTheAir; ++blow) strike(*imp, 1, shove);
        int rounds = 1;
        // Counts how often the floating motion starts over, seen by its time falling back.
        // Starting from 0, the first frame can't be taken for a new round.
        for (float before = 0; playing() == HIT_AIR_STAY; frame()) {
            const float now = imp->CharAnimation()->PlayingAnimationTime();
            rounds += now < before;
            before = now;
        }
        // Two blows in the air still earn only one more round.
        EXPECT_EQ(rounds, blowsInTheAir ? 2 : 1);

        // A shove during the fall doesn't replace it with HIT_BACK.
        strike(*imp, 1, shove);
        EXPECT_EQ(playing(), HIT_AIR_DOWN);
        ASSERT_TRUE(runUntil([&] { return playing() == WAIT; }));
    }
    // With this AIID the monster is thrown back by a launching blow instead of going up.
    imp->AIID = "-1";
    strike(*imp, 1, launch);
    EXPECT_EQ(playing(), HIT_BACK);
}

TEST_F(NPCControllerTest, DissolvesGoesBackOnceAndComesAgainWithNothingOfItsLastLife) {
    for (const int kind : {0, 1, -1}) {
        const Ref<NPCController> imp = bring(kind);
        // The only body is in use, so a second request must fail.
        EXPECT_FALSE(bring()) << "the pool makes none by itself";
        SkinRenderer& skin = *imp->renderable->renderers.front();
        EXPECT_EQ(imp->renderable->liftTimeName, kind == 1 ? "Gloam_Imp_Rim_1" : "Gloam_Imp");
        // The dissolving of the previous round must not show on the material of this one.
        EXPECT_FALSE(skin.material()->has("_Amount"));
        EXPECT_TRUE(imp->Blob->isActive() && imp->Blob->parent()->name == "APControl");
        EXPECT_TRUE(imp->CanInterAct() && imp->CanAttack() && !imp->summoner && !imp->AI->isEnabled());

        imp->summoner = ally();
        // Both calls stay pending, since the second keeps the earlier one. The first comes due
        // while the body dissolves and must not send it back twice. The second would come due
        // about 0.4 s into the next life if returning to the pool did not cancel it.
        imp->callAfter("KillSelf", 0.5f);
        imp->callAfter("KillSelf", 4.5f, EarlierCall::kept);
        EXPECT_TRUE(strike(*imp, 100, shove));
        runFor(2);
        // Halfway at 2 s, so the dissolve takes 4 s: the body is still out at 3.9 s and back at
        // 4.1 s.
        EXPECT_NEAR(skin.material()->number("_Amount"), 0.5f, 0.02f);
        runFor(1.9f);
        EXPECT_EQ(idle(), 0);
        runFor(0.2f);
        EXPECT_EQ(idle(), 1);
        EXPECT_THAT(scene->iCtrlManager->Monster(), IsEmpty());
    }
    const Ref<NPCController> last = bring();
    // Longer than the 0.4 s that a leftover KillSelf would need to strike.
    runFor(1);
    EXPECT_FALSE(last->IsDead());
}

TEST_F(NPCControllerTest, AMinionFadesWithoutDyingAndFreesItsSummonersPlace) {
    const Ref<Dummy> master = ally();
    const Ref<NPCController> minion = bring();
    EffectTable row(Sample::moreAD);
    // The minion's time in seconds: it is still there at 2.9 s and back in the pool at 3.1 s,
    // without counting as dead.
    row.Attr2 = 3;
    row.StringAttr1 = "Fade";
    minion->InitMinion(make<FightEffect>(row, master), master);
    // A limit of 0 gives no place for a group, while a limit of 1 gives a list to fill.
    EXPECT_FALSE(master->engine().TryGetMinions(1, 0));
    master->engine().TryGetMinions(1, 1)->add(minion);

    runFor(2.9f);
    EXPECT_EQ(idle(), 0);
    runFor(0.2f);
    EXPECT_EQ(std::pair(idle(), minion->IsDead()), std::pair(1, false));
    EXPECT_THAT(master->engine().GetMinionsList(1), IsEmpty());

    master->engine().TryGetMinions(1, 1)->add(bring());
    // Still the right reference, because bring() has just handed out the same body again.
    minion->summoner = master;
    // Asking for another group at a limit of 1 pushes out the one that holds the minion.
    master->engine().TryGetMinions(1, 1);
    frames(2);
    EXPECT_EQ(idle(), 1) << "the oldest group has made way";
}

TEST_F(NPCControllerTest, AMonsterThatIsFrozenInTheMiddleOfALungeStaysThere) {
    const Ref<NPCController> imp = bring();
    imp->SetAPControlDirectionVector({0.1f, 0, 0});
    imp->CharAnimation()->Stop();
    frames(5);
    EXPECT_THAT(imp->Position(), IsNear(Vec3{10, 0, 10}));
}

TEST_F(NPCControllerTest, ACatchLetsGoWhereItWasToldEvenWhenClosedAtOnce) {
    const Ref<NPCController> imp = bring();
    const Ref<SceneObject> claw = spawn("Claw at=20,3,20");
    for (const int staysThere : {0, 1}) {
        imp->object().setParent(claw, Keep::localPose);
        imp->object().setLocalPosition({});
        // The catch would last 60 s, so only the closing on the next line can end it within these
        // frames.
        imp->run(imp->HitCaughtProcess({10, 0, 10}, {.m_fCaugthTime = 60, .m_iCaughtEndPos = staysThere}));
        imp->CloseHitCaughtProcess();
        frames(3);
        // When it stays, it takes x and z from the claw but comes down from the claw's height of 3
        // to 0.1. Otherwise it goes to the position handed to the process.
        EXPECT_THAT(imp->Position(), IsNear(staysThere ? Vec3{20, 0.1f, 20} : Vec3{10, 0, 10}));
        EXPECT_TRUE(imp->AI->isEnabled() && !imp->object().parent());
        // Letting go switched the AI on, so it is stopped again for the next round to prove the
        // same.
        imp->StopAI();
    }
}

} // namespace
