#include "game/battle/combat/pose/CustomBscPoseController.h"
#include "game/battle/combat/pose/CustomBscPoseManager.h"
#include "game/battle/combat/skills/FightEffect.h"
#include "tests/support/BareRoom.h"
#include "tests/support/combat/SkirmishTest.h"

namespace {

/// The sample rows' take lasts a second, and after 0.6 of it deals 100 within 1.2 units.
class PoseSkillTest : public SkirmishTest {
protected:
    using Placement = CustomBscPoseManager::Placement;

    PoseSkillTest() {
        room.enter({5, 0, 5}, {3, 0, 3});
        enter(room);
        caster = ally({5.5f, 0, 5.5f});
    }

    BareRoom room{30, 30};
    Ref<Dummy> caster;
};

TEST_F(PoseSkillTest, AModelStrikesWhereItStandsWithItsCastersNumbersAndCountsForTheCaster) {
    const Ref<Dummy> nearest = foe({10, 0, 5}), farther = foe({5, 0, 12}), companion = ally({10, 0, 5.5f});
    const Ref<FightSkill> skill = teach(caster, {Sample::burstOnEnemy});
    strike(caster, skill);
    runFor(0.8f);
    EXPECT_THAT(nearest->damages(), IsEmpty());
    runFor(0.1f);
    caster->numbers().AtkRate = 200;
    runFor(3);
    EXPECT_THAT(nearest->damages(), ElementsAre(100, 200));
    EXPECT_EQ(skill->CostEffect->sumDamage, 300);
    EXPECT_TRUE(farther->received.empty() && companion->received.empty());
}

TEST_F(PoseSkillTest, APassiveOneComesByItsTimerAndStrikesFromWhereItsCasterIsUnlessThatIsStunned) {
    const Ref<Dummy> left = foe({5.5f, 0, 6}), reached = foe({20, 0, 20});
    teach(caster, {Sample::burstAroundSelf}, 3);
    runFor(3.3f);
    caster->PlaceAt({20, 0, 19});
    runFor(2.5f);
    EXPECT_THAT(left->damages(), IsEmpty());
    EXPECT_THAT(reached->damages(), ElementsAre(100));

    caster->engine().AddBuff_(effect(Sample::stun, reached));
    runFor(6);
    EXPECT_EQ(reached->damages().size(), 1) << "its turns at 6 and 9 seconds are lost";
    runFor(1.2f);
    EXPECT_EQ(reached->damages().size(), 2);
}

TEST_F(PoseSkillTest, EachPlacementKeepsToItsGroundAndToFreeCells) {
    const Ref<Dummy> monster = foe({20.5f, 0, 20.5f});
    const Ref<BscFrameData> area = sweep(15);
    const struct {
        Placement placement;
        Vec3 center;
        float least, most;
    } cases[] = {{Placement::AroundTarget, monster->Position(), 0, 3.01f},
                 {Placement::Anywhere, {15, 0, 15}, 0, 21},
                 {Placement::FarInHitArea, caster->Position(), 12, 15}};
    for (const auto& each : cases) {
        const Ref<FightEffect> row = effect(Sample::burstOnEnemy, caster);
        row->Effect.EffectType = static_cast<int>(each.placement), row->Effect.Attr1 = 3, row->Effect.StackLimit = 0;
        List<Grid*> taken;
        for (int i = 0; i < 20; ++i) {
            const auto pose = CustomBscPoseManager::Instance()->CreateCustomBscPose(row, caster, nullptr, area.get());
            ASSERT_TRUE(pose) << &each - cases;
            const float away = MathFormula::Magnitude2D(pose->object().position(), each.center);
            EXPECT_TRUE(away >= each.least && away <= each.most) << &each - cases << ": " << away;
            EXPECT_FALSE(taken.contains(pose->grid.get())) << &each - cases;
            taken.add(pose->grid.get());
        }
        CustomBscPoseManager::Instance()->Clear();
    }
}

} // namespace
