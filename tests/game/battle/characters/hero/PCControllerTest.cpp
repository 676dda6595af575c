/*
 * Drives one player hero through blows, dodges, skills, charging, switching and death, and reads
 * the outcome from its motion, position and attributes. The fixture creates the hero and keeps a
 * reference to its attributes, so a test can set mana or gauge and at once ask the controller to
 * act. Most steps depend on how far a motion has got, which is why the tests advance by short,
 * exact times and call rest() to return to WAIT between scenes. The last test feeds kills to
 * ARAM_Kill_Info and moves the battle clock by hand instead.
 */
#include "game/battle/characters/hero/PCController.h"

#include "engine/render/SkinRenderer.h"
#include "game/battle/characters/hero/ARAM_Kill_Info.h"
#include "game/fx/rendering/Renderable.h"
#include "tests/support/FieldTest.h"

namespace {

class PCControllerTest : public FieldTest {
protected:
    using enum AnimationID;

    AnimationID playing() const { return hero->CharAnimation()->PlayingAnimationID(); }
    // Gives up after 8 seconds. A failed ASSERT leaves only this helper, so the calling test still
    // runs on.
    void rest() {
        ASSERT_TRUE(runUntil([&] { return playing() == WAIT; }, 8));
    }

    const Ref<PCController> hero = addHero();
    // Bound through hero, so it must stay declared after it: members are initialised in the order
    // of their declaration.
    CharacterAttribute& numbers = *hero->CharAttr();
};

TEST_F(PCControllerTest, ChainsFiveBlowsAndThenStartsOver) {
    List<int> blows;
    // Presses attack in every frame and notes a motion only when it differs from the last one
    // noted. The subtraction needs the attack IDs to be consecutive, and any other motion in
    // between would show up as a stray number in the list.
    for (int i = 0; i < 600 && blows.size() < 6; ++i, frame()) {
        hero->DoAttack();
        if (const int blow = playing() - ATTACK_01 + 1; blows.empty() || blows.back() != blow) blows.add(blow);
    }
    EXPECT_THAT(blows, ElementsAre(1, 2, 3, 4, 5, 1));
}

TEST_F(PCControllerTest, RemembersOnePressButNoneThatComesTooEarly) {
    hero->DoAttack();
    runFor(0.1f);
    EXPECT_FALSE(hero->DoAttack());
    runFor(0.1f);
    // At 0.2 s both presses are accepted, yet the stored count is 1, so the second adds nothing.
    // At 0.1 s the press was refused outright.
    EXPECT_TRUE(hero->DoAttack() && hero->DoAttack());
    EXPECT_EQ(std::pair(playing(), hero->GetStoredMotionCount()), std::pair(ATTACK_01, 1));
    runFor(0.3f);
    EXPECT_EQ(playing(), ATTACK_02);

    rest();
    hero->DoAttack();
    EXPECT_EQ(playing(), ATTACK_01);
}

TEST_F(PCControllerTest, ADodgeDropsTheChainCarriesItOnAndShrugsOffAKnockBack) {
    hero->DoAttack();
    runFor(0.2f);
    ASSERT_TRUE(hero->DoDodge());
    EXPECT_EQ(hero->GetAttackLoop(), 0);
    // The blow lands during the dodge and must neither change the motion nor push: x stays at 15
    // while the dodge itself carries z beyond 17.
    strike(*hero, 1, {.m_AnimationID = HIT_BACK, .m_fDistance = 3, .m_vForward = Vec3::right});
    EXPECT_EQ(playing(), DODGE);
    rest();
    EXPECT_NEAR(hero->Position().x, 15, 0.01f);
    EXPECT_GT(hero->Position().z, 17);
    EXPECT_FALSE(hero->DoDodge());
    runFor(hero->DodgeCDTimeLeft() + frameSeconds);
    EXPECT_TRUE(hero->CanDodge());

    // The same blow without a dodge pushes 3 to the right, from x = 15 to 18, and turns the hero
    // to face where it came from.
    strike(*hero, 1, {.m_AnimationID = HIT_BACK, .m_fDistance = 3, .m_vForward = Vec3::right});
    rest();
    EXPECT_NEAR(hero->Position().x, 18, 0.01f);
    EXPECT_THAT(hero->Face(), IsNear(-Vec3::right));
}

TEST_F(PCControllerTest, SkillsCostManaOrTheWholeGauge) {
    const int cost = hero->Influence()->m_Skills[0]->MPCost();
    ASSERT_GT(cost, 0);
    numbers.SetMP(cost - 1);
    EXPECT_FALSE(hero->DoSkill(1));
    numbers.SetMP(cost);
    EXPECT_TRUE(hero->DoSkill(1));
    EXPECT_EQ(std::tuple(playing(), numbers.MP(), hero->CurrentSkillID), std::tuple(SKILL_01, 0, -1));
    // Spending mana charges the gauge in proportion: the whole of MaxMP would bring 2500. The
    // tolerance of 1 allows for rounding to an integer.
    EXPECT_NEAR(numbers.UC(), 2500.f * cost / numbers.MaxMP(), 1);
    rest();
    // Mana is filled up again so that only the cooldown can be the reason for the refusal.
    numbers.SetMP(cost);
    EXPECT_FALSE(hero->DoSkill(1)) << "it is cooling down";

    numbers.SetUC(9998);
    EXPECT_FALSE(hero->DoSkill(3));
    numbers.SetUC(9999);
    EXPECT_TRUE(hero->DoSkill(3));
    // The gauge is emptied, its maximum now reads 12000, and the mana set before is untouched.
    EXPECT_EQ(std::tuple(numbers.UC(), numbers.MaxUC(), numbers.MP()), std::tuple(0, 12000, cost));
}

TEST_F(PCControllerTest, TheGaugeFillsByItsTableAndNotByASenselessOne) {
    using enum UltraComboChargingType;
    frame();
    EXPECT_EQ(hero->ChargingUC(NormalAttack, 2 * numbers.AD()), 500);
    EXPECT_EQ(hero->ChargingUC(HealBall, 50), 4999);
    EXPECT_EQ(hero->ChargingUC(MissionCompleted, 0), 999);
    EXPECT_EQ(hero->ChargingUC(MissionCompleted, 0), 0) << "within the same second";
    // The sum of the charges above: 500 + 4999 + 999 + 0.
    EXPECT_EQ(numbers.UC(), 6498);

    *field().gauge = UltraCombo();
    // With a default table these sources charge nothing, and the maximum is still a usable 9999
    // instead of zero.
    for (const auto source : {MPCost, DoHit, NormalAttack}) EXPECT_EQ(hero->ChargingUC(source, 10), 0);
    EXPECT_EQ(field().gauge->GetUltraComboMaxAmount(2), 9999);
}

TEST_F(PCControllerTest, LeavesAndComesBackAndIsNeverLeftHalfway) {
    const auto state = [&] { return std::tuple(hero->object().isActive(), hero->IsChangingPC, hero->CanInterAct()); };
    hero->PCOut();
    EXPECT_EQ(state(), std::tuple(true, true, false));
    // As its AI may, once the exit's motion is over.
    ASSERT_TRUE(hero->CharAnimation()->PlayAttack(ATTACK_01, false));
    runFor(3);
    EXPECT_EQ(state(), std::tuple(false, false, false));
    hero->PCIn();
    EXPECT_EQ(playing(), POP_01);
    runFor(3);
    EXPECT_EQ(state(), std::tuple(true, false, true));

    hero->PCIn();
    frame();
    hero->PCOut();
    // Leaving one frame after entering must not let the unfinished entrance hand back control, so
    // the check runs in every frame until the hero is inactive.
    for (; hero->object().isActive(); frame()) ASSERT_FALSE(hero->CanInterAct());
    hero->PCIn();
    hero->object().setActive(false);
    EXPECT_FALSE(hero->IsChangingPC);
}

TEST_F(PCControllerTest, IsTakenOffOnceWhenDeadButNotWhenRevivedInTime) {
    constexpr int withstandsOneLethalBlow = 10101403;
    // This buff would let the hero survive the blow. It has to go again before the second death,
    // further down.
    hero->Influence()->RemoveBuff(withstandsOneLethalBlow);
    strike(*hero, numbers.MaxHP());
    runFor(1);
    // Revived 1 s after death, before the removal that comes about 1.5 s after it. The next 3 s
    // show that the pending removal no longer strikes.
    hero->SetHP(10);
    hero->DoRevive();
    runFor(3);
    EXPECT_TRUE(hero->object().isActive());

    hero->Influence()->RemoveBuff(withstandsOneLethalBlow);
    strike(*hero, 10);
    strike(*hero, 10);
    runFor(1.4f);
    EXPECT_EQ(std::pair(playing(), hero->object().isActive()), std::pair(DEAD, true));
    runFor(0.2f);
    EXPECT_FALSE(hero->object().isActive());
    // One "dead" for each of the two deaths and a single "gone". The second blow on the dead body
    // is not reported.
    EXPECT_THAT(field().heard, ElementsAre("dead", "dead", "gone"));
    EXPECT_THAT(scene->iCtrlManager->PcCampGroup, IsEmpty());
}

TEST_F(PCControllerTest, AMultipleKillNeedsDifferentHeroesInQuickSuccession) {
    const Ref<PCController> first = addHero(), second = addHero(), third = addHero();
    ARAM_Kill_Info kills({hero}, hero, CampType::PcCamp, nullptr, "Ann", 3);
    List<int> counts;
    // The number is the pause before the kill. A new victim after 9 or 8 s raises the count, the
    // same victim again leaves it at 2, the kill after the third begins at 1, and a pause of 11 s
    // is too long. KillCount takes in all six.
    for (const auto& [victim, secondsBefore] :
         {std::pair{first, 1}, {second, 9}, {second, 1}, {third, 8}, {first, 1}, {second, 11}}) {
        Clocks::battle.advance(secondsBefore);
        kills.AddKill(victim);
        counts.add(kills.twoKillCount);
    }
    EXPECT_THAT(counts, ElementsAre(1, 2, 2, 3, 1, 1));
    EXPECT_EQ(kills.KillCount, 6);
    EXPECT_FALSE(kills.isAllyAllDeaded());
}

} // namespace
