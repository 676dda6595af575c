#include "game/battle/combat/buffs/MarkerBuffs.h"
#include "tests/support/BareRoom.h"
#include "tests/support/combat/SkirmishTest.h"

namespace {

class InfluenceTest : public SkirmishTest {
protected:
    using Int = Game::CharIntAttrType;
    using K = ConditionKinds;
    using Moment = SpecialBuffTime;

    const Ref<Dummy> hero = ally(), target = foe({0, 0, 2});
    Influence& engine = hero->engine();
    CharacterAttribute& numbers = hero->numbers();
};

// Blows

TEST_F(InfluenceTest, ABlowSumsItsEffectsIntoOneHitForEachOpponentInItsArea) {
    const Ref<Dummy> companion = ally({1, 0, 0}), far = foe({0, 0, 9});
    numbers.m_oriIntAttr.SetValue(Int::CRI, 1000);
    target->numbers().m_oriFloatAttr.SetValue(Game::CharFloatAttrType::AR, 400);
    List<int> reported;
    rules->RecordDamage = {rules,
                           [&](const Ref<IController>&, const Ref<IController>&, int damage) { reported.add(damage); }};

    const Ref<FightSkill> skill = teach(hero, {Sample::slash, Sample::pierce, Sample::breakResist, Sample::slash});
    Random dice = Random::shared();
    dice.draw(); // one roll for the critical hit, then one for each physical effect
    const float first = dice.range(0.9f, 1.05f), second = dice.range(0.9f, 1.05f);
    strike(hero, skill);

    const int expected = roundHalfAway(75 * first + 75 * second);
    EXPECT_THAT(target->damages(), ElementsAre(expected));
    EXPECT_THAT(reported, ElementsAre(expected));
    EXPECT_EQ(std::pair(target->received[0].m_bCritical, target->received[0].m_iResist), std::pair(true, 15));
    EXPECT_TRUE(companion->received.empty() && far->received.empty());
    EXPECT_EQ(std::tuple(skill->CostEffect->sumSkillDamage, skill->CostEffect->sumHit, skill->CostEffect->critical),
              std::tuple(expected, 1, true));
}

TEST_F(InfluenceTest, ABlowDealsAtLeastOnePointUnlessItHasNoPoseRateOrTheBattleIsOver) {
    target->numbers().m_oriFloatAttr.SetValue(Game::CharFloatAttrType::AR, 1e6f);
    const Ref<FightSkill> skill = teach(hero, {Sample::slash});
    strike(hero, skill);
    const Ref<BscFrameData> shove = sweep();
    shove->IP5 = 0;
    strike(hero, skill, shove);
    battle->invincible = true;
    strike(hero, skill);
    battle->ChangeState(ZephMainController::GameState::LEAVEROOM);
    strike(hero, skill);

    EXPECT_THAT(target->damages(), ElementsAre(1, 0, 0));
    EXPECT_TRUE(target->received[0].m_bShowResistDamageStr);
    EXPECT_FALSE(target->received[1].m_bShowDamageBoard || target->received[2].m_bShowDamageBoard);
    EXPECT_EQ(skill->CostEffect->sumHit, 2);
}

TEST_F(InfluenceTest, NormalAttacksCarryExtraDamageAndGrantedEffects) {
    teach(hero, {Sample::extraDamage, Sample::poisonedBlade}, 3);
    frame();
    numbers.m_oriIntAttr.SetValue(Int::AD, 0);
    numbers.m_oriIntAttr.SetValue(Int::CRI, 1000);
    hero->CharAnimation()->SetPlayingAnimationID(AnimationID::ATTACK_01);
    engine.OnEventAttackPoint_(*sweep());
    EXPECT_THAT(target->damages(), ElementsAre(7));
    EXPECT_FALSE(target->received[0].m_bCritical) << "fixed damage never is";
    EXPECT_TRUE(target->engine().CheckBuff(Sample::poison));
    EXPECT_EQ(engine.m_Skills[3]->CostEffect->sumNormalDamage, 7);

    strike(hero, teach(hero, {Sample::hundred}));
    EXPECT_THAT(target->damages(), ElementsAre(7, 100));
}

TEST_F(InfluenceTest, KillsAndLifeStealHealTheLiving) {
    const Ref<Dummy> barrel = add(EICtrlType::DObjects, {1, 0, 1});
    numbers.m_oriIntAttr.SetValue(Int::ADLifeSteal, 10'000);
    numbers.m_oriIntAttr.SetValue(Int::HPRecoverPerKill, 11);
    numbers.m_oriIntAttr.SetValue(Int::MPRecoverPerKill, 3);
    for (const Ref<Dummy>& each : {hero, target, barrel}) each->SetHP(1);
    teach(hero, {Sample::healOnKill, Sample::manaOnKill}, 3)->m_FEffects[1]->SetActived(false);
    frame();
    const Ref<FightSkill> skill = teach(hero, {Sample::slash});
    strike(hero, skill);
    EXPECT_EQ(std::pair(numbers.HP(), numbers.MP()), std::pair(1 + target->damages()[0] + 22, 6))
        << "barrels have no life";
    frames(3);
    EXPECT_EQ(std::pair(numbers.HP(), numbers.MP()), std::pair(1 + target->damages()[0] + 22 + 30, 11));

    foe({0, 0, 1});
    numbers.SetHP(0);
    strike(hero, skill);
    EXPECT_EQ(numbers.HP(), 0);
}

TEST_F(InfluenceTest, InTheLaneModeDistanceWeakensAndMinionsWearTowersDown) {
    setBattleType(Game::BattleType::ARAM);
    battle->aramMinionAttackToTower = 5;
    const Ref<Dummy> tower = add(EICtrlType::CanBeAttackTrap, {0, 0, 3});
    tower->SetCamp(CampType::PcCamp);
    tower->numbers().m_oriIntAttr.SetValue(Int::MaxHP, 1050);
    hero->SetPosition({0, 0, -6});
    const Ref<FightSkill> skill = teach(target, {Sample::hundred});
    strike(target, skill);
    EXPECT_THAT(tower->damages(), ElementsAre(100 + 52));
    EXPECT_EQ(skill->CostEffect->sumDamage, 100);

    strike(target, teach(target, {Sample::slash}), sweep(9));
    EXPECT_THAT(hero->damages(), ElementsAre(testing::AllOf(testing::Ge(45), testing::Le(53))));
}

TEST_F(InfluenceTest, OtherEffectsReachTheirOwnTargets) {
    const Ref<Dummy> companion = ally({0, 0, 30});
    numbers.SetHP(100);
    strike(hero, teach(hero, {Sample::hundred, Sample::drain, Sample::heal, Sample::mana, Sample::charge,
                              Sample::regrowth, Sample::moreArmour, Sample::stun, Sample::grant, Sample::shield}));
    EXPECT_EQ(numbers.HP(), 100 + 50 + 40);
    EXPECT_EQ(std::tuple(companion->received[0].m_iHealHP, companion->received[1].m_iHealSP,
                         companion->received[2].m_iHealUC),
              std::tuple(40, 15, 500));
    EXPECT_TRUE(companion->engine().CheckBuff(Sample::regrowth) && !target->engine().CheckBuff(Sample::regrowth));
    EXPECT_TRUE(engine.CheckBuff(Sample::moreArmour) && !companion->engine().CheckBuff(Sample::moreArmour));
    EXPECT_TRUE(target->engine().isDizzy());
    EXPECT_FALSE(engine.CheckBuff(Sample::shield)) << "no blow gives one";
    EXPECT_EQ(target->numbers().AD(), 150);
    strike(hero, teach(hero, {Sample::dispel}));
    EXPECT_EQ(target->numbers().AD(), 100);
}

// Conditions and passives

TEST_F(InfluenceTest, ConditionsLookAtTheActor) {
    numbers.SetHP(499);
    for (int i = 0; i < 2; ++i) engine.AddBuff_(effect(Sample::moreAD, hero));
    teach(hero, {Sample::slash})->AppointingCoolDownTime();
    hero->CharAnimation()->SetPlayingAnimationID(AnimationID::SKILL_02);
    const struct {
        int kind, holdsAt, failsAt;
    } cases[] = {{K::HPBelow, 50, 49},
                 {K::HPAtLeast, 49, 50},
                 {K::MPAtLeast, 0, 1},
                 {K::MPBelow, 1, 0},
                 {K::EnemyNearer, 3, 2},
                 {K::EnemyFarther, 1, 2},
                 {K::SkillReady, 2, 1},
                 {K::Timer, 0, 1},
                 {K::HasBuff, Sample::moreAD, Sample::stun},
                 {K::LacksBuff, Sample::stun, Sample::moreAD},
                 {K::HasBuffStacks, Sample::moreAD * 100 + 2, Sample::moreAD * 100 + 3},
                 {K::BlowKills, 0, 1}};
    const Ref<FightEffect> tested = effect(Sample::slash, hero);
    const auto holds = [&](int kind, int value) {
        tested->Effect.Condition = {K::AtHit, kind};
        tested->Effect.ConValue = {0, value};
        return tested->CheckCondition(*hero);
    };
    for (const auto& each : cases)
        EXPECT_TRUE(holds(each.kind, each.holdsAt) && !holds(each.kind, each.failsAt)) << each.kind;
    EXPECT_TRUE(holds(K::InSkill2, 0) && !holds(K::InSkill1, 0) && holds(K::SkillCooling, 1) && holds(K::NoMP, 0));

    tested->Record(CombatRecordType::Die, 0);
    EXPECT_TRUE(holds(K::Died, 0) && !holds(K::None, 0));
    rules->Condition = {rules, [](const Ref<IController>&, const List<int>&, const List<int>&) { return false; }};
    EXPECT_FALSE(holds(K::Died, 0));
}

TEST_F(InfluenceTest, APassiveComesOnceInALifeOrFollowsItsCondition) {
    const Ref<Dummy> companion = ally({0, 0, 30});
    const Ref<FightSkill> passives = teach(hero, {Sample::moreAD, Sample::hasteWhenLow}, 3);
    passives->CostEffect->Effect.TargetType = 2;
    frames(5);
    EXPECT_EQ(std::tuple(numbers.AD(), companion->numbers().AD(), numbers.MoveSpeed()), std::tuple(150, 150, 1));
    numbers.SetHP(400);
    frames(5);
    EXPECT_EQ(numbers.MoveSpeed(), 1.1f);
    numbers.SetHP(500);
    engine.Reset();
    frames(5);
    EXPECT_EQ(std::pair(numbers.AD(), numbers.MoveSpeed()), std::pair(150, 1.f));

    companion->engine().Reset();
    engine.AramAddSkill(passives);
    EXPECT_EQ(std::pair(numbers.AD(), companion->numbers().AD()), std::pair(200, 100));
}

TEST_F(InfluenceTest, ATimedPoseBreaksOffOnlyTheListedMotions) {
    const Ref<FightSkill> skill = teach(hero, {Sample::counterPose}, 3);
    EXPECT_EQ(engine.skillCtrlPose()->Skill.ID, 11);
    hero->CharAnimation()->Init(1001, hero);
    hero->SetAI_DirectionVector({0.001f, 0, 0});
    runFor(2.9f);
    EXPECT_NE(hero->AI_DirectionVector(), Vec3());
    runFor(0.2f);
    EXPECT_EQ(hero->AI_DirectionVector(), Vec3());
    EXPECT_FALSE(skill->CostEffect->CheckCondition(*hero)) << "its timer has begun again";
}

// Special buffs

TEST_F(InfluenceTest, ASpecialBuffFiresAtItsMomentAsOftenAsItMay) {
    const Ref<FightSkill> passives = teach(hero, {Sample::rageWhenHurt, Sample::rageWhenHurt}, 3);
    EffectTable& other = passives->m_FEffects[1]->Effect;
    other.EffectID = 1, other.Condition = {K::AtCritical};
    frame();
    engine.DoAllActiveSpecialBuff(Moment::NORMAL_ATK);
    EXPECT_EQ(numbers.AD(), 100);
    for (int i = 0; i < 5; ++i) engine.DoAllActiveSpecialBuff(Moment::Hurt);
    EXPECT_EQ(numbers.AD(), 200) << "twice, although another of its kind is still active";
}

TEST_F(InfluenceTest, SpecialBuffsDoWhatTheirRowsSay) {
    const Ref<FightSkill> first = teach(hero, {Sample::slash, Sample::cleanse, Sample::hundred});
    const Ref<FightSkill> fourth =
        teach(hero, {Sample::slash, Sample::arrows, Sample::cooldownCut, Sample::switchOn}, 3);
    numbers.m_oriIntAttr.SetValue(Int::MaxArrow, 3);
    frame();

    engine.DoAllActiveSpecialBuff(Moment::NORMAL_ATK);
    EXPECT_EQ(std::pair(numbers.Arrow(), first->m_DEffects[1]->Actived()), std::pair(2, false));
    engine.AddBuff_(effect(Sample::moreAD, hero));
    engine.DoAllActiveSpecialBuff(Moment::NORMAL_ATK);
    EXPECT_EQ(std::pair(numbers.Arrow(), first->m_DEffects[1]->Actived()), std::pair(3, true));

    for (const Ref<FightSkill>& skill : {first, fourth}) skill->AppointingCoolDownTime();
    strike(hero, first);
    EXPECT_EQ(std::pair(first->CurrentCoolDownLeft(), fourth->CurrentCoolDownLeft()), std::pair(7.f, 10.f));
    const Ref<FightEffect> toAFifth = effect(Sample::cooldownCut, hero);
    toAFifth->Effect.Attr2 = 1, toAFifth->m_EffectValue.Value = 20;
    engine.CoolDown(*toAFifth);
    EXPECT_NEAR(first->CurrentCoolDownLeft(), 1.4f, 1e-4f);

    for (const int id : {Sample::poison, Sample::stun, Sample::freeze}) engine.AddBuff_(effect(id, target));
    engine.DoAllActiveSpecialBuff(Moment::SKILL_ATK);
    EXPECT_EQ(engine.m_DeBuffs().size(), 3);
    engine.AddDoSkillSpecialBuff(0);
    engine.DoAllActiveSpecialBuff(Moment::SKILL_ATK);
    EXPECT_THAT(engine.m_DeBuffs(), ElementsAre(engine.GetBuff(Sample::freeze)));
}

TEST_F(InfluenceTest, TheTeamsShieldComesWithEveryCast) {
    const Ref<Dummy> companion = ally({0, 0, 30});
    teach(hero, data.GetSkill(1040120).EffectIDs);
    for (int cast = 0; cast < 2; ++cast) {
        engine.AddDoSkillSpecialBuff(0);
        engine.DoAllActiveSpecialBuff(Moment::SKILL_ATK);
        EXPECT_EQ(companion->engine().ProcessShieldBuff(200), 200 - effect(10401209, hero)->Value());
        runFor(2);
    }
}

TEST_F(InfluenceTest, ARegenerationHealsTheWholeTeamAlikeWhateverTheirOwnMagic) {
    const Ref<Dummy> swordsman = ally({0, 0, 30});
    swordsman->numbers().m_oriIntAttr.SetValue(Int::AP, 0);
    for (const Ref<Dummy>& each : {hero, swordsman}) each->SetHP(100);
    strike(hero, teach(hero, data.GetSkill(1120120).EffectIDs));
    runFor(8);
    const int aSecond = effect(11201201, hero)->Value();
    for (const Ref<Dummy>& each : {hero, swordsman}) EXPECT_EQ(each->numbers().HP(), 100 + 6 * aSecond);
}

TEST_F(InfluenceTest, TheSameEnchantmentOnTwoPiecesCountsTwice) {
    const float speed = numbers.AttackSpeed();
    for (const int enchantment : {8200001, 8200004})
        for (int piece = 0; piece < 2; ++piece) engine.AddFightSkill(enchantment, 1);
    frame();
    EXPECT_EQ(numbers.MoreAD(), 110);
    EXPECT_FLOAT_EQ(numbers.AttackSpeed(), speed + 0.12f);
}

TEST_F(InfluenceTest, ABlinkEvadesAHitAndEndsBehindItsTarget) {
    const auto blinks = [this] { return engine.DoActiveSpecialBuff(Moment::MeleeHurt, Game::BuffFlag::BLINKING); };
    BareRoom room(20, 20);
    room.enter({5, 0, 5}, {3, 0, 3});
    enter(room);
    const Ref<Game::SpecialBuff> blink = engine.AddBuff_(effect(Sample::blink, hero)).as<Game::SpecialBuff>();
    target->SetFace({1, 0, 0});
    EXPECT_FALSE(blinks()) << "there is no ground behind it";

    target->PlaceAt({8, 0, 5});
    EXPECT_TRUE(blinks());
    frames(5);
    EXPECT_EQ(hero->Position(), Vec3());
    frames(2);
    EXPECT_THAT(hero->Position(), IsNear(Vec3{7, 0, 5}));
    EXPECT_THAT(hero->Face(), IsNear(Vec3{1, 0, 0}));

    target->PlaceAt({12, 0, 5});
    EXPECT_TRUE(blinks());
    engine.ForgetLastLife();
    frames(9);
    EXPECT_THAT(hero->Position(), IsNear(Vec3{7, 0, 5})) << "its next life doesn't finish the move";
    EXPECT_EQ(blink->CurActiveValue, 2);
}

TEST_F(InfluenceTest, ABlinkIntoATowerEndsBesideIt) {
    setBattleType(Game::BattleType::ARAM);
    BareRoom room(20, 20);
    room.box({10, 0, 10}, 4, 4);
    room.enter({5, 0, 5}, {3, 0, 3});
    enter(room);
    engine.AddBuff_(effect(Sample::blink, hero));
    target->PlaceAt({9.5f, 0, 8.5f}); // at its corner
    target->SetFace({0, 0, -1});
    ASSERT_TRUE(engine.DoActiveSpecialBuff(Moment::MeleeHurt, Game::BuffFlag::BLINKING));
    frames(7);
    const Grid& cell = *room.grid->GetGrid(hero->Position());
    EXPECT_TRUE(cell.IsEmpty()) << hero->Position().x << ", " << hero->Position().z;
    EXPECT_LT(distance(hero->Position(), target->Position()), 3);
}

} // namespace
