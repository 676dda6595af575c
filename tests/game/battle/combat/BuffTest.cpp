/*
 * Puts buffs and ailments on a dummy and checks what they do to its attributes, its freedom to
 * act, the damage it takes and its survival. The fixture has a foe as caster and an ally as owner,
 * and give() sends sample effects from the one to the other's Influence. Time is advanced in steps
 * that stop just before and just after a buff should tick or end. Several tests also check that
 * nothing remains once buffs are gone, since bonuses are added to shared attribute sets and must
 * be taken out again exactly.
 */
#include "game/battle/characters/factory/CharCreateData.h"
#include "game/battle/combat/formulas/DamageData.h"
#include "game/fx/effects/GameSFX.h"
#include "tests/support/CombatTest.h"

namespace {

class BuffTest : public CombatTest {
protected:
    using Int = Game::CharIntAttrType;

    // Adds the effect the given number of times and returns only the result of the last attempt,
    // which is null if that one was refused.
    Ref<Game::Buff> give(int effectID, int times = 1) {
        Ref<Game::Buff> buff;
        while (times-- > 0) buff = engine.AddBuff(caster, effect(effectID, caster));
        return buff;
    }

    const Ref<Dummy> caster = foe({0, 0, 2}), owner = ally();
    // This reference and the next are bound through owner, so they must stay declared after it.
    Influence& engine = owner->engine();
    CharacterAttribute& numbers = owner->numbers();
};

TEST_F(BuffTest, StacksToItsLimitThenOnlyBeginsAgainAndLeavesNoTrace) {
    give(Sample::moreAD, 2);
    EXPECT_EQ(numbers.AD(), 200);
    give(Sample::moreAD);
    runFor(4);
    // Each stack adds 50 to a base of 100, up to three stacks. The fourth gift adds no stack but
    // starts the time again, so the buff outlives its first 5 s and ends 5 s after this line.
    EXPECT_EQ(give(Sample::moreAD)->CurStack, 3);
    engine.RemoveBuff(Sample::moreAD);
    runFor(4.9f);
    EXPECT_EQ(numbers.AD(), 250) << "a stack that is taken off leaves its share until the end";
    EXPECT_TRUE(engine.CheckBuff(Sample::moreAD, 2) && !engine.CheckBuff(Sample::moreAD, 3));
    runFor(0.2f);
    EXPECT_EQ(numbers.AD(), 100);
    EXPECT_FALSE(give(Sample::slash)) << "damage is no buff";
}

TEST_F(BuffTest, BonusesDoWhatTheirRowsSay) {
    numbers.SetHP(500);
    give(Sample::moreHP);
    EXPECT_EQ(std::pair(numbers.HP(), numbers.MaxHP()), std::pair(750, 1500));
    numbers.m_oriIntAttr.SetValue(Int::VIT, 16);
    give(Sample::moreArmour, 2);
    give(Sample::fasterBlows, 3);
    for (const int id : {Sample::hasteWhenLow, Sample::takesMore, Sample::quiver, Sample::otherAttacks}) give(id);
    // Each of the two stacks adds 4 while VIT is 16.
    EXPECT_EQ(numbers.AR(), 10 + 2 * 4);
    EXPECT_FLOAT_EQ(numbers.AttackSpeed(), 1.3f);
    EXPECT_FLOAT_EQ(numbers.MoveSpeed(), 1.1f);
    EXPECT_EQ(std::tuple(numbers.DamageRate(), numbers.Arrow(), engine.IsChangeAtkActived()), std::tuple(20, 3, true));
}

TEST_F(BuffTest, TheBlessingOfMightAndAHexersCurseChangeWhatItsBearerDealsAndNotWhatItTakes) {
    for (const auto& [effects, percent] :
         {std::pair{std::array{9111, 9117}, 120}, std::pair{std::array{21004014, 21004016}, 75}}) {
        for (const int id : effects) give(id);
        EXPECT_EQ(std::tuple(numbers.MoreAD(), numbers.MoreAP(), numbers.DamageRate()),
                  std::tuple(percent, percent, 0));
        // Taken off before the next pair comes, or the percentages of both pairs would mix.
        for (const int id : effects) engine.RemoveBuff(id);
    }
}

TEST_F(BuffTest, AnyOrderOfGivingDispellingAndDyingRestoresEveryAttribute) {
    numbers.m_oriIntAttr.SetValue(Int::VIT, 37);
    const int timed[] = {Sample::moreAD,      Sample::moreHP,    Sample::takesMore, Sample::moreArmour,
                         Sample::fasterBlows, Sample::magicEdge, Sample::poison,    Sample::stun,
                         Sample::slow,        Sample::freeze,    Sample::regrowth,  Sample::shield};
    const Ref<Dummy> otherForm = ally();
    // A fixed seed keeps the chosen order of steps the same in every run, so a failure can be
    // repeated.
    Random random(3);
    for (int step = 0; step < 3000; ++step) {
        // The upper bound is left out, as the index requires. Of 100 rolls, 60 give, 20 remove, 16
        // let time pass, 2 move the buffs to the other form and back, and 2 let poison kill the
        // owner.
        const int id = timed[random.range(0, static_cast<int>(std::size(timed)))], roll = random.range(0, 100);
        if (roll < 60) give(id);
        else if (roll < 80) engine.RemoveBuff(id);
        else if (roll < 96) frame(0.1f);
        else if (roll < 98) engine.TransferBuff2B(otherForm->engine()), otherForm->engine().TransferBuff2B(engine);
        else numbers.SetHP(1), give(Sample::poison), frame();
        // Brings the owner back from a deadly step, so that the next one acts on a living body.
        numbers.SetHP(900);
    }
    // Long enough for the timed buffs to run out. After that the bonuses must equal freshly made
    // ones, which shows both a forgotten share and one taken off twice.
    runFor(11);
    for (const Ref<Dummy>& each : {owner, otherForm}) {
        EXPECT_EQ(each->numbers().m_bonusIntAttr, Game::CharIntAttr());
        EXPECT_EQ(each->numbers().m_bonusFloatAttr, Game::CharFloatAttr());
        EXPECT_EQ(each->CharAnimation()->BuffControlAnimationSpeed(), 1);
        for (const int id : timed) EXPECT_FALSE(each->engine().CheckBuff(id));
    }
}

TEST_F(BuffTest, AilmentsForbidAndSlowAlsoWhenStacked) {
    using enum DebuffSpeedType;
    const auto state = [this] {
        return std::tuple(engine.GetDebuffLimit(DebuffLimitType::Skill), engine.GetDebuffSpeed(MoveSpeed),
                          engine.GetDebuffSpeed(MotionSpeed));
    };

    while (!give(Sample::slow)) continue;
    // The slow only holds by chance, which is why it is given until it does. By itself it halves
    // both speeds and leaves skills allowed.
    EXPECT_EQ(state(), std::tuple(false, 0.5f, 0.5f));
    numbers.m_bonusIntAttr.SetValue(Int::DizzyResist, 400);
    give(Sample::stun, 2);
    // A stun forbids skills and stops walking but leaves the motion speed to the slow. Only the
    // freeze stops that as well.
    EXPECT_EQ(state(), std::tuple(true, 0, 0.5f));
    give(Sample::freeze);
    EXPECT_EQ(state(), std::tuple(true, 0, 0));

    const Ref<GameSFX> stars = owner->object().getBelow<GameSFX>();
    runFor(2.9f);
    EXPECT_TRUE(engine.isDizzy());
    runFor(0.2f);
    // The stun and the freeze are over while the slow still runs, so its halves come back.
    EXPECT_EQ(state(), std::tuple(false, 0.5f, 0.5f));
    EXPECT_TRUE(owner->CharAnimation()->IsSFXsEmpty() || (stars && stars->eState() != GameSFX::EState::Playing));
}

TEST_F(BuffTest, ChanceResistanceAndInvincibilityRefuse) {
    const Ref<FightEffect> slow = effect(Sample::slow, caster);
    for (int i = 0; i < 300; ++i) {
        // Rolls on a copy of the shared generator, which foretells the next roll without using it
        // up. The copy must be made before AddBuff_ draws the real one. Rolls from 0 to 50 hold.
        const bool shouldHold = Random(Random::shared()).range(0, 100) <= 50;
        ASSERT_EQ(engine.AddBuff_(slow) != nullptr, shouldHold);
    }
    give(Sample::noStun);
    EXPECT_FALSE(give(Sample::stun));
    owner->CharAnimation()->Invincible = true;
    EXPECT_FALSE(give(Sample::poison));
    EXPECT_TRUE(engine.AddBuff(owner, effect(Sample::moreAD, owner))) << "from its own side";
}

TEST_F(BuffTest, PoisonBitesEverySecondWithWhatItsCasterLastHad) {
    give(Sample::poison, 2);
    frame();
    caster->numbers().m_bonusIntAttr.SetValue(Int::AD, 200);
    runFor(1.1f);
    caster->numbers().Init({}, caster);
    owner->CharAnimation()->Invincible = true;
    runFor(1);
    owner->CharAnimation()->Invincible = false;
    caster->object().destroy();
    runFor(3);
    // The first bite takes 20 with the caster's AD at 100, and the bonus of 200 triples it to 60.
    // The last is still 60 although the caster's numbers were set anew and the caster was
    // destroyed in between. The bite in the invincible second is missing from the list.
    EXPECT_THAT(owner->damages(), ElementsAre(20, 60, 60));
    EXPECT_EQ(owner->received[0].m_eDamageType, EDamageType::Fixed);
}

TEST_F(BuffTest, PoisonMayKillInTheMiddleOfTheUpdate) {
    numbers.SetHP(5);
    // The poison stands in the middle, so the owner dies while later buffs are still waiting for
    // their update. The bonus must be undone, the ailments cleared, and the regrowth must not
    // raise the health above 0 again.
    for (const int id : {Sample::moreAD, Sample::poison, Sample::freeze, Sample::regrowth}) give(id);
    frames(2);
    EXPECT_EQ(std::tuple(numbers.HP(), numbers.AD(), engine.m_DeBuffs().size()), std::tuple(0, 100, 0));
}

TEST_F(BuffTest, RegenerationFollowsBattleTime) {
    numbers.SetHP(1);
    give(Sample::regrowth, 2), give(Sample::manaFlow), give(Sample::chargeFlow);
    frame();
    Clocks::scaled.speed = 0;
    frames(200);
    Clocks::scaled.speed = 1;
    // A single tick of 2 × 10 has come, on the first frame. The 200 frames at speed 0 add nothing,
    // and the next 5 s add two more ticks, up to 61.
    EXPECT_EQ(numbers.HP(), 21);
    runFor(5);
    EXPECT_EQ(std::tuple(numbers.HP(), numbers.MP(), numbers.UC()), std::tuple(61, 12, 300));
}

TEST_F(BuffTest, AShieldIsUsedUpStackByStack) {
    give(Sample::shield);
    EXPECT_EQ(engine.ProcessShieldBuff(60), 0);
    give(Sample::shield);
    // The result is the damage that is left over. The first stack has 100 - 60 = 40 left and the
    // second brings 100, so 140 of the 150 are absorbed and 10 get through.
    EXPECT_EQ(engine.ProcessShieldBuff(150), 10) << "a second stack doesn't mend the first";
    frame();
    EXPECT_FALSE(engine.CheckBuff(Sample::shield));

    give(Sample::shield, 2);
    // Leaves 101 of 200. The next gift exceeds the limit and fills both stacks up again, so the
    // full 200 are absorbed afterwards.
    engine.ProcessShieldBuff(99);
    give(Sample::shield);
    EXPECT_EQ(engine.ProcessShieldBuff(INT32_MAX), INT32_MAX - 200) << "one beyond the limit does";
}

TEST_F(BuffTest, AReductionIsSharedBetweenPhysicalAndMagicDamage) {
    give(Sample::block);
    const auto reduced = [this](DamageData damage) {
        Influence::Reduce(*owner, damage);
        return Vec3{damage.normalDamage, damage.fixedDamage, damage.magicDamage};
    };
    // Of 60 + 20 = 80 the buff takes 20 and splits it in the same ratio of 3 to 1: 15 from the
    // physical and 5 from the magic part. The fixed 9 is left alone.
    EXPECT_EQ(reduced({60, 9, 20}), (Vec3{45, 9, 15}));
    EXPECT_EQ(reduced({49, 9, 0}), (Vec3{49, 9, 0})) << "below its threshold";

    const Ref<FightEffect> againstRangedFixed = effect(Sample::block, owner);
    // Its own ID keeps this effect from counting as another stack of the block given above.
    againstRangedFixed->Effect.EffectID = 1, againstRangedFixed->Effect.EffectType = 202,
    againstRangedFixed->Effect.Attr2 = 4;
    engine.AddBuff_(againstRangedFixed);
    EXPECT_EQ(reduced({.fixedDamage = 9, .EAttackType = EAttackType::Melee}).y, 9);
    EXPECT_EQ(reduced({.fixedDamage = 9, .EAttackType = EAttackType::Ranged}).y, 0);
    EXPECT_EQ(reduced({.fixedDamage = 501, .EAttackType = EAttackType::Ranged}).y, 501) << "more than half its health";
}

TEST_F(BuffTest, GutsAndRevivalActOnce) {
    give(Sample::guts), give(Sample::revival);
    runFor(3);
    EXPECT_TRUE(engine.ActiveGutsBuff() && engine.IsGutsActived());
    // Guts stays active for between 3 and 5.1 s after it was given and can't be triggered twice. A
    // new gift is needed before it works again.
    runFor(2.1f);
    EXPECT_FALSE(engine.IsGutsActived() || engine.ActiveGutsBuff());
    give(Sample::guts);
    EXPECT_TRUE(engine.ActiveGutsBuff());

    numbers.SetHP(0);
    engine.ActiveRevivalBuff();
    // Revival takes 2 s, and until then the health stays at 0. A second call finds nothing left to
    // use up.
    runFor(1.9f);
    EXPECT_TRUE(engine.IsRevivalActived() && numbers.HP() == 0);
    runFor(0.2f);
    EXPECT_EQ(std::tuple(numbers.HP(), numbers.MP(), numbers.UC()), std::tuple(400, 20, 2500));
    engine.ActiveRevivalBuff();
    EXPECT_FALSE(engine.IsRevivalActived());
}

TEST_F(BuffTest, AChangeOfFormTakesAlongAllButPassivesAndSpecials) {
    const Ref<Dummy> form = ally();
    for (const int id : {Sample::moreAD, Sample::arrows, Sample::stun, Sample::fasterBlows}) give(id);
    engine.TransferBuff2B(form->engine());
    // The bonus and the arrows stay behind, while the stun and the faster blows move over. The
    // attack speed is therefore back to 1 here and 1.1 on the other form.
    EXPECT_TRUE(engine.CheckBuff(Sample::moreAD) && engine.CheckBuff(Sample::arrows) && !engine.isDizzy());
    EXPECT_TRUE(form->engine().GetDebuffLimit(DebuffLimitType::Move));
    EXPECT_EQ(std::pair(numbers.AttackSpeed(), form->numbers().AttackSpeed()), std::pair(1.f, 1.1f));
}

TEST_F(BuffTest, AnExchangeOutlastsAResetAndWaitsForTheEndOfASwitch) {
    const auto lists = make<BuffLists>();
    const auto form = make<FightEffect>(EffectTable(Sample::otherForm), nullptr);
    form->m_EffectValue.SkillLifeTime = 15;
    lists->Add(form, owner);
    lists->UnDoAll();
    EXPECT_FALSE(lists->Find(Sample::otherForm));
    EXPECT_FALSE(lists->UpdateExchanges(14, true));
    // 14 + 2 = 16 s exceeds the life of 15 s, but the end is held back while the flag is false.
    // The time still counts, so the next call ends the exchange without any more of it passing.
    EXPECT_FALSE(lists->UpdateExchanges(2, false));
    EXPECT_TRUE(lists->UpdateExchanges(0, true));
}

TEST_F(BuffTest, APartShowsWhileAnotherBuffIsThere) {
    const Ref<FightEffect> show = effect(Sample::showPart, owner);
    show->Effect.StringAttr1 = "TopPos";
    engine.AddBuff_(show);
    // The part is shown or hidden during the update, so a frame has to pass before each check.
    frame();
    EXPECT_FALSE(owner->CharAnimation()->TopPos()->isActive());
    give(Sample::moreAD);
    frame();
    EXPECT_TRUE(owner->CharAnimation()->TopPos()->isActive());
}

} // namespace
