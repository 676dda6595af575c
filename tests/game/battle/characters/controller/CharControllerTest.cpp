#include "game/battle/characters/controller/CharController.h"

#include "tests/support/FieldTest.h"

namespace {

class CharControllerTest : public FieldTest {
protected:
    /// A dummy's own `InterAct` only takes notes.
    bool deliver(InterActiveInfo info) { return fighter->CharController::InterAct(info); }
    bool hit(int damage, int resist = 0) {
        return deliver({.m_Type = InterActType::HIT, .m_iDamage = damage, .m_iResist = resist});
    }
    void give(int effectID) { fighter->engine().AddBuff(fighter, effect(effectID, fighter)); }

    const Ref<Dummy> fighter = foe({10, 0, 10});
    CharacterAttribute& numbers = fighter->numbers();
};

TEST_F(CharControllerTest, DiesOnceAndAgainOnlyAfterARevival) {
    EXPECT_TRUE(hit(999));
    EXPECT_TRUE(fighter->CanInterAct());
    EXPECT_TRUE(hit(std::numeric_limits<int>::max()));
    EXPECT_TRUE(fighter->IsDead() && !fighter->CanInterAct() && !fighter->CanAttack());

    EXPECT_FALSE(hit(5));
    EXPECT_FALSE(deliver({.m_Type = InterActType::HEAL, .m_iHealHP = 50}));
    EXPECT_EQ(numbers.HP(), 0);

    fighter->SetHP(10);
    EXPECT_TRUE(hit(10));
}

TEST_F(CharControllerTest, GutsLeaveAPointAndARevivalOnlyPlaysDead) {
    give(Sample::guts);
    EXPECT_TRUE(hit(5000));
    EXPECT_EQ(numbers.HP(), 1);

    fighter->engine().UnDoBuff();
    give(Sample::revival);
    EXPECT_FALSE(hit(5000));
    EXPECT_TRUE(fighter->CharAnimation()->IsPlayingDead());
    EXPECT_FALSE(fighter->IsDead() || fighter->CanEmo());
}

TEST_F(CharControllerTest, ABossGaugeBreaksAndRefillsWithTimeOrDamage) {
    numbers.SetValue(CharacterAttribute::BaseData::Boss, 2);
    numbers.m_oriIntAttr.SetValue(Game::CharIntAttrType::MaxResist, 7);
    numbers.SetResist(7);
    numbers.ResistRecoverTime = 2;
    hit(10);
    EXPECT_EQ(std::pair(numbers.Resist(), fighter->ForceBreakSkill), std::pair(5, false));
    hit(20, 3);
    EXPECT_EQ(std::tuple(numbers.Resist(), fighter->ForceBreakSkill, fighter->TotalResistDamage),
              std::tuple(0, true, 20));

    fighter->run(fighter->WaitForRecoverResistValue(2));
    runFor(1.9f);
    EXPECT_EQ(numbers.Resist(), 0);
    runFor(0.2f);
    EXPECT_EQ(std::pair(numbers.Resist(), fighter->TotalResistDamage), std::pair(7, 0));

    numbers.SetResist(0);
    fighter->run(fighter->WaitForRecoverResistValue(2));
    fighter->TotalResistDamage = numbers.MaxHP();
    frames(2);
    EXPECT_EQ(numbers.Resist(), 7);
}

TEST_F(CharControllerTest, TurnsOnlyAboutTheVerticalAndTakesItsMotionsOriginAlong) {
    fighter->CharAnimation()->vOriPos = {10, 0, 8};
    fighter->SetFace({3, 5, 0});
    EXPECT_THAT(fighter->Face(), IsNear(Vec3::right));
    EXPECT_THAT(fighter->CharAnimation()->vOriPos, IsNear(Vec3{8, 0, 10}));
    fighter->SetFace(Vec3::up);
    EXPECT_THAT(fighter->Face(), IsNear(Vec3::right));
}

} // namespace
