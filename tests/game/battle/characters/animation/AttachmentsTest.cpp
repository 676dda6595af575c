/*
 * Hangs effects, wings and spring bones on a small hero and checks where they end up, or whether
 * they stay. The fixture is built anew for each test, so the hero starts at (5,0,0) facing right
 * with his hand at (6,1,0), and tests may move him freely.
 */
#include "engine/animation/SpringBones.h"
#include "game/battle/characters/animation/attachments/AttachBonePosition.h"
#include "game/battle/characters/animation/attachments/WingParameter.h"
#include "game/lobby/figures/LobbyCharacter.h"
#include "game/lobby/town/LobbyMain.h"
#include "tests/support/EngineTest.h"

namespace {

class AttachmentsTest : public EngineTest {
protected:
    // The settings end the component's line, so they may go on with a line break and a further
    // component, as the projectile test does.
    Ref<AttachBonePosition> hookFor(std::string_view settings) {
        const Ref<AttachBonePosition> hook =
            spawn(concat("Effect\n  + AttachBonePosition ", settings))->get<AttachBonePosition>();
        hook->Target = hero;
        return hook;
    }

    const Ref<SceneObject> hero =
        spawn("Hero at=5,0,0 turn=0,90,0\n  Spine at=0,1,0\n    RightHand at=0,0,1 turn=0,0,90");
    // Must stay below hero, since members are initialised in order of declaration.
    const Ref<SceneObject> hand = hero->find("Spine/RightHand");
};

TEST_F(AttachmentsTest, AnEffectHangsOnItsBoneOnce) {
    // The hand is rolled by 90 degrees, so its x axis points up and the offset lifts the effect
    // from (6,1,0) to (6,2,0). The effect itself takes the hero's turn without that roll.
    const Ref<AttachBonePosition> hook = hookFor("BoneName=rightHAND Offset=1,0,0");
    EXPECT_TRUE(hook->Attach(true, "Spine"));
    EXPECT_EQ(hook->object().parent(), hand);
    EXPECT_THAT(hook->object().position(), IsNear(Vec3{6, 2, 0}));
    EXPECT_THAT(hook->object().forward(), IsNear(Vec3::right));
    EXPECT_THAT(hook->object().up(), IsNear(Vec3::up));
    EXPECT_FALSE(hook->Attach(true, hero));
}

TEST_F(AttachmentsTest, AMissingBoneGivesWayToTheFallback) {
    const Ref<AttachBonePosition> hook = hookFor("BoneName=Tail WorldSpace=false");
    EXPECT_FALSE(hook->Attach(false));
    EXPECT_TRUE(hook->Attach(false, "SPINE"));
    EXPECT_EQ(hook->object().parent(), hero->find("Spine"));
    EXPECT_THAT(hook->object().forward(), IsNear(Vec3::forward));
}

TEST_F(AttachmentsTest, AProjectileOnlyStartsAtTheBone) {
    // This offset is not turned with the hand, which would give (6,1,1).
    const Ref<AttachBonePosition> hook =
        hookFor("BoneName=RightHand Offset=0,1,0\n  + ProjectileComponent _pCenterTransform=.");
    EXPECT_TRUE(hook->Attach(true));
    hero->setPosition({});
    EXPECT_THAT(hook->object().position(), IsNear(Vec3{6, 2, 0}));
}

TEST_F(AttachmentsTest, OfTwoWingPlacementsWithOneIdTheLaterCounts) {
    const Ref<WingParameter> wings =
        spawn("Model\n  + WingParameter ids=1,1 datas=[{parentName=hips} {parentName=spine localPosition=0,2,0}]")
            ->get<WingParameter>();
    EXPECT_EQ(wings->GetData(1).parentName, "spine");
    EXPECT_EQ(wings->GetData(1).localPosition, (Vec3{0, 2, 0}));
    // An unknown id yields a zero scale, not a scale of one.
    EXPECT_EQ(wings->GetData(2).localScale, Vec3());
    EXPECT_EQ(WingParameter::Data(hand).parentName, "spine");
}

TEST_F(AttachmentsTest, OnlyThePlayersHeroKeepsHisSpringBonesInTheTown) {
    const auto keepsThem = [this](std::string_view setting, const Ref<SceneObject>& parent) {
        const Ref<SceneObject> model =
            spawn(concat("Model\n  + DynamicBoneControl ", setting, "\n  Cape\n    + SpringBones"), parent);
        frames(2);
        return model->getBelow<SpringBones>() != nullptr;
    };
    EXPECT_TRUE(keepsThem("ToggleAll", nullptr));

    // From here on the same unparented model loses its bones, so the first check has to precede
    // this line.
    const Ref<LobbyMain> town = spawn("Town")->add<LobbyMain>();
    town->setEnabled(false);
    town->MainCharacter = hero->add<LobbyCharacter>();
    EXPECT_TRUE(keepsThem("ToggleAll", hero));
    EXPECT_TRUE(keepsThem("ToggleAll=false", nullptr));
    EXPECT_FALSE(keepsThem("ToggleAll", nullptr));
}

} // namespace
