#include "game/battle/ai/heroes/AutoCharAI.h"
#include "game/battle/combat/influence/Influence.h"
#include "game/data/CommonData.h"
#include "tests/support/combat/AIBattleTest.h"

#include <set>

namespace {

/// What each kind of monster can do beyond an ordinary blow, by the tables as they are.
class MonsterMoves : public AIBattleTest {
protected:
    static constexpr int attacksOnly = 9;

    MonsterMoves() { bossKind = BossKind::Elite; }

    /// Casts that one again and again, from where it reaches the hero.
    NPCController& caster(int id, int skill, Vec3 position) {
        setTable(TheTables().mAIBehaviorTable,
                 concat("ID,Distance,SkillID,CDTime,KeepDistance,KeepProbability,UIContentID\n10,9,", skill + 1,
                        ",1,0,0,0"));
        return monster(id, attacksOnly, position);
    }
    static bool isShowing(std::string_view effect) {
        return World::all<Component>().findIf(
                   [effect](const Ref<Component>& each) { return each->object().name == effect; }) != nullptr;
    }
    static int minionCount() { return battle().iCtrlManager->MonsterMinion().size(); }
};

TEST_F(MonsterMoves, TheirMarkedBlowsLeaveAilments) {
    for (const auto& [id, skill, effectID] : {std::tuple{archer, 1, 21003012},
                                              {hexer, 1, 21004014},
                                              {hexer, 1, 21004016},
                                              {brute, 1, 21005012},
                                              {warden, 2, 21007022},
                                              {witch, 1, 21008012},
                                              {witch, 2, 21008022},
                                              {witch, 3, 21008034}}) {
        NPCController& foe = caster(id, skill, {2.5f, 0, 0});
        await(concat("ailment ", effectID), [&] { return hero()->Influence()->CheckBuff(effectID); }, 10);
        foe.DestroyGameObject();
        await("its end", [&] { return !hero()->Influence()->CheckBuff(effectID); }, 10);
        hero()->PlaceAt({});
    }
}

TEST_F(MonsterMoves, AHexersCurseTurnsAfterWhoeverStepsAside) {
    caster(hexer, 1, {7, 0, 0});
    await("the curse", [] { return isShowing("fly_gloam_curse"); }, 10);
    hero()->PlaceAt({0, 0, 3});
    await("its hit", [] { return hero()->Influence()->CheckBuff(21004014); }, 4);
}

TEST_F(MonsterMoves, ABossBreaksOffWhateverItDoesAndCallsHelpersAsItWeakens) {
    for (const int id : {warden, witch}) {
        SCOPED_TRACE(id);
        NPCController& boss = monster(id, attacksOnly, {3, 0, 0});
        immortals = {hero()};
        const auto isRaging = [&] { return boss.CharAnimation()->IsPlayingSkillCtrlPose(); };
        await("an ordinary blow", [&] { return boss.CharAnimation()->IsPlayingAttack(); }, 10);
        strike(boss, boss.CharAttr()->MaxHP() / 4);
        EXPECT_FALSE(runUntil(isRaging, 0.3f));
        strike(boss, boss.CharAttr()->MaxHP() / 10);
        await("its fury", isRaging, 0.3f);
        await("its helpers", [&] { return minionCount() == 2; }, 3);
        runFor(3);
        ActorList all = battle().iCtrlManager->Monster();
        all.append(battle().iCtrlManager->MonsterMinion());
        for (const Ref<IController>& each : all) each.as<NPCController>()->DestroyGameObject();
        hero()->PlaceAt({});
    }
}

TEST_F(MonsterMoves, ABossUsesItsWidestBlowOnlyBelowHalfItsHealth) {
    NPCController& boss = monster(warden, 7, {3, 0, 0});
    immortals = {hero()};
    const auto castsIt = [&] { return boss.CharAnimation()->PlayingAnimationID() == AnimationID::SKILL_03; };
    EXPECT_FALSE(runUntil(castsIt, 30));
    boss.SetHP(boss.CharAttr()->MaxHP() / 2);
    EXPECT_TRUE(runUntil(castsIt, 30));
}

TEST_F(MonsterMoves, ARenegadeFightsAsAHeroDoes) {
    NPCController& foe = monster(renegade, -1, {6, 0, 0});
    ASSERT_TRUE(foe.AI.as<AutoCharAI>());
    std::set<AnimationID> seen;
    for (int i = 0; i < 60 * 60; ++i, frame()) seen.insert(foe.CharAnimation()->PlayingAnimationID());
    for (const AnimationID motion :
         {AnimationID::ATTACK_02, AnimationID::ATTACK_03, AnimationID::SKILL_01, AnimationID::SKILL_02})
        EXPECT_TRUE(seen.contains(motion)) << static_cast<int>(motion);

    // It slips behind whoever strikes it.
    hero()->PlaceAt(foe.Position() + Vec3{1.5f, 0, 0});
    const int health = foe.CharAttr()->HP();
    hero()->SetFace(foe.Position() - hero()->Position());
    hero()->DoAttack();
    await("its leap", [&] { return dot(foe.Position() - hero()->Position(), hero()->Face()) < 0; }, 2);
    EXPECT_EQ(foe.CharAttr()->HP(), health);
}

TEST_F(MonsterMoves, ElitesDifferByTheirGifts) {
    constexpr int duskward = 3000104, bramblehide = 3000105, bloodlust = 3000106;
    const auto eliteWith = [this](int gift) -> NPCController& {
        NPCController& elite = monster(husk, doesNothing, {1.5f, 0, 0});
        elite.Influence()->AramAddSkill(elite.Influence()->AddFightSkill(gift, 1));
        immortals = {hero()};
        runFor(9);
        return elite;
    };
    const auto strikeByHand = [this](NPCController& elite) {
        hero()->PlaceAt(elite.Position() - Vec3{1.5f, 0, 0});
        hero()->SetFace(Vec3::right);
        hero()->DoAttack();
        runFor(0.6f);
    };
    NPCController& warded = eliteWith(duskward);
    strikeByHand(warded);
    const int health = warded.CharAttr()->HP();
    EXPECT_LT(health, warded.CharAttr()->MaxHP());
    strikeByHand(warded);
    EXPECT_EQ(warded.CharAttr()->HP(), health);
    warded.DestroyGameObject();

    NPCController& thorny = eliteWith(bramblehide);
    strikeByHand(thorny);
    await("the brambles", [] { return isShowing("warn_burst"); }, 1);
    thorny.DestroyGameObject();

    NPCController& raging = eliteWith(bloodlust);
    const float speed = raging.MoveSpeed();
    raging.SetHP(raging.CharAttr()->MaxHP() / 3);
    runFor(0.2f);
    EXPECT_GT(raging.MoveSpeed(), speed);
}

} // namespace
