#include "game/battle/characters/monster/NPCController.h"
#include "game/battle/combat/buffs/MarkerBuffs.h"
#include "game/battle/combat/projectiles/ProjectileComponent.h"
#include "game/battle/hud/HUDGameUI.h"
#include "game/data/rows/EnemyInfo.h"
#include "game/data/rows/MonsterInfo.h"
#include "game/fx/cameras/SmoothFollow.h"
#include "tests/support/CombatTest.h"
#include "tests/support/RoomContentsTest.h"

namespace {

/// The sample rows that need a party, a HUD or a room.
class SkillsInBattle : public RoomContentsTest {
protected:
    /// A monster that stands about, with health for any number of blows.
    Ref<NPCController> monsterAt(Vec3 offset) {
        const auto entry = make<Game::EnemyInfo>();
        entry->m_MonsterID = 1011001;
        entry->m_AI = 1;
        entry->m_Camp = CampType::EnemyCamp;
        entry->m_MonsterInfo = TheTables().GetMonsterInfo(entry->m_MonsterID);
        CharMaker::StockMonsters(*entry->m_MonsterInfo, 1);
        const Ref<NPCController> monster = battle().CreateEnemy(entry, false, 1);
        monster->CharAttr()->m_oriIntAttr.SetValue(Game::CharIntAttrType::MaxHP, 1'000'000);
        monster->SetHP(1'000'000);
        runFor(2);
        monster->PlaceAt(middle + offset);
        return monster;
    }
    void frame(float seconds = frameSeconds, Drawing drawing = Drawing::skip) override {
        if (!monstersThink) battle().SetAIEnable(EICtrlType::Monster, false);
        RoomContentsTest::frame(seconds, drawing);
    }

    static Ref<FightSkill> skillOf(const Ref<CharController>& owner, List<int> effectIDs) {
        return make<FightSkill>(SkillTable{1, std::move(effectIDs)}, owner, 1, 0);
    }
    static Ref<Game::Buff> give(const Ref<CharController>& owner, int effectID) {
        return owner->Influence()->AddBuff_(skillOf(owner, {effectID})->CostEffect);
    }
    /// All round, three units far.
    static Ref<BscFrameData> sweep() {
        const auto event = make<BscFrameData>();
        event->IP1 = 10, event->IP5 = 100, event->FP5 = 3;
        return event;
    }
    static void blow(List<int> effectIDs) {
        hero()->Influence()->OnEventAttackPoint2_(*sweep(), skillOf(hero(), std::move(effectIDs)), &hero()->object(),
                                                  nullptr, *hero()->CharAttr());
    }

    bool monstersThink = false;
};

TEST_F(SkillsInBattle, AHeroChangesFormWithItsTimedBuffsAndChangesBackWhenTheTimeIsOver) {
    const Ref<PCController> own = hero();
    const Ref<FightEffect> change = skillOf(own, {Sample::otherForm})->CostEffect;
    const Ref<PCController> form = change->pPreCreatePCtrl;
    ASSERT_TRUE(form && !form->object().isActive());
    const float armour = own->CharAttr()->AR(), formsArmour = form->CharAttr()->AR();
    give(own, Sample::moreArmour);

    own->Influence()->Exchange(change);
    ASSERT_EQ(hero(), form);
    EXPECT_EQ(form->CharAttr()->HeroID(), 10201);
    EXPECT_EQ(own->CharAttr()->AR(), armour);
    EXPECT_GT(form->CharAttr()->AR(), formsArmour);
    runFor(14.5f);
    EXPECT_EQ(hero(), form);
    runFor(2.5f);
    ASSERT_EQ(hero(), own);
    EXPECT_TRUE(own->object().isActive() && own->CanInterAct() && !form->object().isActive());

    own->Influence()->Exchange(change);
    runFor(2);
    EXPECT_EQ(form->Influence()->Revive(), own) << "a revived hero is itself again";
}

TEST_F(SkillsInBattle, SummonedMinionsKeepTheirLimitsAndLeaveAfterTheirTime) {
    for (const int expected : {2, 4, 4}) {
        blow({Sample::summon});
        frames(3);
        EXPECT_EQ(actors().PcMinion().size(), expected);
    }
    runFor(9.5f);
    EXPECT_EQ(actors().PcMinion().size(), 4);
    runFor(1);
    EXPECT_THAT(actors().PcMinion(), IsEmpty());

    const Ref<NPCController> caller = monsterAt({0, 0, 4});
    give(caller, Sample::summonWhenHurt);
    hit(caller, 1);
    const ActorList first = actors().MonsterMinion();
    ASSERT_EQ(first.size(), 2);
    runFor(2);
    hit(caller, 1);
    EXPECT_EQ(actors().MonsterMinion(), first) << "a monster at its limit summons nobody";
    for (const Ref<IController>& minion : first) hit(minion);
    await("Their end", [] { return actors().MonsterMinion().empty(); }, 10);
    runFor(5);
    hit(caller, 1);
    EXPECT_EQ(actors().MonsterMinion().size(), 2);
}

TEST_F(SkillsInBattle, AComboAboveItsThresholdGivesABuffAndACriticalHitDropsAHealBall) {
    monsterAt({0, 0, 2});
    give(hero(), Sample::comboRage);
    give(hero(), Sample::healBall);
    CharacterAttribute& numbers = *hero()->CharAttr();
    numbers.m_oriIntAttr.SetValue(Game::CharIntAttrType::CRI, -10'000);
    // The HUD's counter follows a blow only after it.
    for (int i = 0; i < 11; ++i) blow({Sample::hundred}), runFor(0.2f);
    EXPECT_EQ(battle().GameUI->GetComboValue(), 11);
    EXPECT_FALSE(hero()->Influence()->CheckBuff(Sample::moreAD));
    blow({Sample::hundred});
    EXPECT_TRUE(hero()->Influence()->CheckBuff(Sample::moreAD));
    runFor(0.5f);
    EXPECT_THAT(lying(), IsEmpty());

    numbers.m_oriIntAttr.SetValue(Game::CharIntAttrType::CRI, 10'000);
    for (int ball = 0; ball < 2; ++ball) {
        numbers.SetHP(1);
        blow({Sample::slash});
        await("A heal ball", [] { return lying().size() == 1; }, 2);
        runFor(1);
        for (const Ref<TreasureObject>& drop : lying()) hero()->PlaceAt(drop->Position());
        await("Its pick-up", [&] { return hero()->PickTreasure(), numbers.HP() > 1; }, 5);
        EXPECT_EQ(numbers.HP(), 1 + numbers.MaxHP() / 10);
        await("Its end", [] { return lying().empty(); }, 5);
        hero()->PlaceAt(middle);
    }
}

TEST_F(SkillsInBattle, AMonsterBlinksToThePlayerAndSoEvadesTheHit) {
    const Ref<NPCController> monster = monsterAt({0, 0, 6});
    const Ref<FightEffect> toWithinThree = skillOf(monster, {Sample::blink})->CostEffect;
    toWithinThree->Effect.Attr1 = 3;
    monster->Influence()->AddBuff_(toWithinThree);
    InterActiveInfo cut{.m_Type = InterActType::HIT, .m_Activer = hero(), .m_iDamage = 100};
    cut.m_eAttackType = EAttackType::Melee;
    monster->InterAct(cut);
    runFor(0.15f);
    EXPECT_EQ(monster->CharAttr()->HP(), 1'000'000);
    EXPECT_LT(distance(monster->Position(), hero()->Position()), 3.6f);
}

TEST_F(SkillsInBattle, OnlyAHeavyBlowOfThePlayersHeroTakesTheCamera) {
    const Ref<NPCController> monster = monsterAt({0, 0, 2});
    for (const Ref<IController>& attacker : {actors().PCTeam[1], actors().PCTeam[0]}) {
        InterActiveInfo cut{.m_Type = InterActType::HIT, .m_Activer = attacker, .m_iDamage = 100};
        cut.m_iCutin = 1;
        monster->InterAct(cut);
        frames(3);
        EXPECT_EQ(battle().MainCameraCtrl->object().parent() != nullptr, attacker == hero());
    }
}

TEST_F(SkillsInBattle, ABuffThatWaitsForOneKindOfHitFiresAtNoOther) {
    using K = ConditionKinds;
    for (const auto& [awaited, other, moment] : {std::tuple{EAttackType::Ranged, EAttackType::Melee, K::AtRangedHurt},
                                                 {EAttackType::Melee, EAttackType::Ranged, K::AtMeleeHurt}}) {
        const Ref<NPCController> monster = monsterAt({0, 0, 6});
        const Ref<FightEffect> rage = skillOf(monster, {Sample::rageWhenHurt})->CostEffect;
        rage->Effect.Condition = {moment};
        monster->Influence()->AddBuff_(rage);
        const auto isEnragedBy = [&monster](EAttackType kind) {
            InterActiveInfo cut{.m_Type = InterActType::HIT, .m_Activer = hero(), .m_iDamage = 100};
            cut.m_eAttackType = kind;
            monster->InterAct(cut);
            return monster->Influence()->CheckBuff(Sample::moreAD);
        };
        EXPECT_FALSE(isEnragedBy(other)) << moment;
        EXPECT_TRUE(isEnragedBy(awaited)) << moment;
    }
}

TEST_F(SkillsInBattle, AProjectileCarriesWhomItCatchesAndLetsGoAtItsEnd) {
    const Ref<NPCController> monster = monsterAt({0, 0, 2});
    const Ref<SceneObject> home = monster->object().parent();
    hero()->SetFace(Vec3::forward);
    hero()->Influence()->flyItemSkillMap.tryAdd(1, skillOf(hero(), {Sample::hundred}));
    const Ref<BscFrameData> hook = sweep();
    hook->SP2 = "fly_nature";
    hook->IP2 = 4, hook->IP7 = 1, hook->IP9 = -1, hook->IP10 = 1;
    hook->FP2 = 0.1f, hook->FP3 = 1, hook->FP5 = 0.5f, hook->FP6 = 4, hook->FP8 = 5;
    monstersThink = true; // or they can't be caught
    battle().SetAIEnable(EICtrlType::Monster, true);
    hero()->LaunchProjectile(*hook, hero()->object());
    runFor(0.7f);
    ASSERT_TRUE(monster->object().parent());
    EXPECT_EQ(monster->object().parent()->name, "T_GP");
    runFor(0.45f);
    EXPECT_TRUE(monster->object().isActive() && monster->CanInterAct());
    EXPECT_TRUE(!monster->object().parent() || monster->object().parent() == home);
    EXPECT_GT(monster->Position().z, middle.z + 3);
    EXPECT_LT(monster->CharAttr()->HP(), 1'000'000);
}

} // namespace
