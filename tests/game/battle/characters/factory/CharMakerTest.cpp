/*
 * Checks how characters are built, how the assets of their effects are gathered, how meshes are
 * merged and how poses are placed and reused. The earlier tests call CharMaker and CombineMesh
 * directly and look at what comes back, what is logged and what is left in the scene. The later
 * ones go through PoseModelTest, whose constructor registers one small pose model that cast() then
 * asks CustomBscPoseManager to place. Battle time moves by the tests' own frame and runFor calls,
 * so the order of casts, speed changes and waits decides the results.
 */
#include "game/battle/characters/factory/CharMaker.h"

#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinRenderer.h"
#include "game/battle/characters/factory/CombineMesh.h"
#include "game/battle/combat/pose/CustomBscPoseController.h"
#include "game/battle/combat/pose/CustomBscPoseManager.h"
#include "game/battle/dungeon/data/PreloadSet.h"
#include "game/data/bsc/BscDataParser.h"
#include "game/fx/rendering/Renderable.h"
#include "tests/support/FieldTest.h"

namespace {

using CharMakerTest = FieldTest;

constexpr std::string_view effectColumns =
    "EffectID,SkillType,EffectType,Attr1,Attr2,StringAttr1,StringAttr2,ValueID,LifeTime,"
    "TargetType,Condition,ConValue,Condition2,ConValue2,StackLimit,SFX_ID,SFX_ID2,DelayStartTime\n";

TEST_F(CharMakerTest, BuildsEveryHeroAndSkinWithEachPairOfWingsInItsOwnLook) {
    constexpr std::array wingsOfEachModel{101011, 101012, 102013};
    int built = 0;
    for (const int id : data.mHeroTable.GetIDList()) {
        const auto record = make<Hero>(data.mHeroTable.GetValue(id, "HeroDataMainID", 0), 1, 1, 1);
        record->ChangeSKin(id);
        // The pairs are dealt out in turn: characters 0, 3 and 6 get 101011, characters 1, 4 and 7
        // get 101012. All three pairs appear only if the table has at least three IDs.
        record->m_iNowWing = wingsOfEachModel[built++ % wingsOfEachModel.size()];
        const Ref<PCController> hero = addHero(record);
        ASSERT_TRUE(hero->wingRenderable) << id;
        EXPECT_TRUE(hero->DoAttack()) << id;
        for (const Ref<SkinRenderer>& skin : hero->renderable->renderers)
            EXPECT_EQ(skin->object().layer(), layerNumber("Player"));
        frames(3);
        hero->object().destroyNow();
    }
}

TEST_F(CharMakerTest, NamesWhatIsMissingAndAnswersWithNothing) {
    const auto record = make<Hero>(aldric, 1, 1, 1);
    record->m_HeroData.m_sModelName = "Nobody";
    // Starts out non-null, so that the check below can tell that a failed CreateHero clears the
    // reference it was given.
    Ref<Hero> unknown = record;
    EXPECT_FALSE(CharMaker::CreateCharacter(record, EICtrlType::Player, CampType::PcCamp, true));
    EXPECT_FALSE(CharMaker::PreCreateMonster("Nobody", 1001));
    // The right side of || is read after the call has returned, so it sees what CreateHero left in
    // the reference.
    EXPECT_FALSE(CharMaker::CreateHero(7, unknown) || unknown);
    EXPECT_FALSE(CharMaker::CreateRemoteCharacter("../Fight/Main Camera", -1, nullptr));
    // Four calls fail but three messages are expected: the remote character is refused without an
    // error. The texts must match to the space before each colon.
    EXPECT_THAT(takeErrors(), ElementsAre("Can not find model : Nobody", "Can not find model: Nobody",
                                          "Player ID : 7 is not exist ."));
}

TEST_F(CharMakerTest, PreloadingFollowsEffectsAndEndsAtACircle) {
    // Row 1 holds 2 in Attr1 and row 2 holds 1 in Attr2, so the effects lead to each other.
    // Preloading must stop at the one it has already seen, or this test would never return.
    setTable(data.mEffectTable, concat(effectColumns, R"(1,109,0,2,0,"","",0,0,0,0,0,0,0,1,";1","",0
                                                         2,100,13,0,1,"","",0,0,0,0,0,0,0,1,"","2",0)"));
    PreloadSet assets, sounds;
    CharMaker::PreloadEffect(1, {}, assets, sounds);
    EXPECT_THAT(assets.ToList(), ElementsAre("SFX/BSC/buff_power", "SFX/BSC/buff_shield"));
    EXPECT_THAT(sounds.ToList(), ElementsAre("Sound/SE/cast_heal"));
}

TEST_F(CharMakerTest, MergedPartsKeepTheirPlacesTheirBonesAndTheirColours) {
    const Ref<SceneObject> model = spawn("Pair at=4,0,0\n  Left at=-2,0,0\n    + MeshRenderer shape=cube\n  Right "
                                         "at=2,0,0\n    + MeshRenderer shape=cube");
    const Color colours[] = {{1, 0, 0, 1}, {0, 0, 1, 1}};
    for (int i = 0; i < 2; ++i) {
        const auto material = make<Material>();
        material->setTexture(Material::mainTextureProperty, make<Texture>(Image::filled(4, 4, colours[i])));
        model->children()[i]->get<MeshRenderer>()->setMaterial(material);
    }
    CombineMesh::CombineMeshToSkinned(*model);
    EXPECT_FALSE(model->getBelow<SkinRenderer>()) << "the switch is off";

    CombineMesh::isCombineMesh = true;
    CombineMesh::CombineMeshToSkinned(*model);
    EXPECT_FALSE(model->getBelow<MeshRenderer>());
    // Moved after the merge, so the vertices can only follow if they are still bound to this bone.
    // The parent stands at x = 4, which puts the part at 4 + 2 = 6 and y = 3.
    model->find("Right")->setLocalPosition({2, 3, 0});
    SkinRenderer& merged = *model->getBelow<SkinRenderer>();
    const Image& atlas = merged.material()->texture()->image();
    const List<Vertex>& vertices = merged.posedMesh().vertices;
    // Relies on the parts being merged in child order with equally many vertices, which holds
    // because both are cubes. The first half of the list is then Left and the second half Right.
    for (int part = 0, each = vertices.size() / 2; part < 2; ++part) {
        Vec3 middle;
        Vec2 uv;
        for (int i = 0; i < each; ++i)
            middle += vertices[part * each + i].position / each, uv += vertices[part * each + i].uv / each;
        EXPECT_THAT(middle, IsNear(part == 0 ? Vec3{2, 0, 0} : Vec3{6, 3, 0}));
        // The averaged uv lies in the middle of the part's own area of the atlas, away from its
        // borders. The v axis is turned round because image rows are counted from the top.
        EXPECT_EQ(atlas.at(truncateToInt(uv.x * atlas.width), truncateToInt((1 - uv.y) * atlas.height)), colours[part]);
    }
}

/// Pose models whose take lasts half a second and has one blow.
class PoseModelTest : public FieldTest {
protected:
    PoseModelTest() {
        data.BscData().ParseJson(R"({"pulse": {"Take": [{"SP1": "pulse", "FP1": 0.5}], "Hit": [{"frame": 0.25}],
                                               "CameraShake": [{"frame": 0.1}]}})",
                                 "test");
    }
    // Builds an effect row from a valid sample, overrides what a pose depends on and returns the
    // placed pose, or null if the manager refuses it.
    Ref<CustomBscPoseController> cast(int placement, int range, float lifeSeconds, int stackLimit) {
        EffectTable row(Sample::moreAD);
        row.EffectID = 1;
        row.EffectType = placement;
        row.Attr1 = range;
        row.StringAttr1 = "pulse";
        row.StackLimit = stackLimit;
        const auto made = make<FightEffect>(row, caster);
        made->m_EffectValue.SkillLifeTime = lifeSeconds;
        made->pPreCreateSkill = teach(caster, {Sample::slash});
        return CustomBscPoseManager::Instance()->CreateCustomBscPose(made, caster, nullptr, nullptr);
    }

    const Ref<Dummy> caster = foe({10.5f, 0, 10.5f});
};

TEST_F(PoseModelTest, KeepsToItsLimitItsTimeAndTheBattlesSpeedAndIsUsedAgain) {
    const auto first = cast(1, 3, 1, 2), second = cast(1, 3, 1, 2);
    EXPECT_NE(first->grid, second->grid);
    EXPECT_LE(distance(first->object().position(), caster->Position()), 3.01f);
    EXPECT_FALSE(cast(1, 3, 1, 2));

    // At half speed 0.4 s brings the take to 0.2, short of the blow at 0.25, and 0.6 s brings it
    // to 0.3, past it. After 1.2 s the take stands at 0.6, so it has wrapped round its length of
    // 0.5. After 2.1 s it has used 1.05 s, more than its life of 1 s.
    CustomBscPoseManager::Instance()->ChangeSpeed(0.5f);
    runFor(0.4f);
    EXPECT_FALSE(first->IsAttackDone());
    runFor(0.2f);
    EXPECT_TRUE(first->IsAttackDone());
    runFor(0.6f);
    EXPECT_FALSE(first->IsAttackDone()) << "the take has begun again";
    runFor(0.9f);
    EXPECT_FALSE(first->IsPlaying());
    EXPECT_EQ(cast(1, 3, 1, 2), first);
}

TEST_F(PoseModelTest, FindsTheNearestEnemyWithinRangeAndEndsWithItsCaster) {
    ally({15.5f, 0, 10.5f});
    // The ally is exactly 5 away, so a range of 5 finds nobody and a range of 6 finds it.
    EXPECT_FALSE(cast(11, 5, 0, 0));
    const auto pose = cast(11, 6, 0, 0);
    EXPECT_THAT(pose->object().position(), IsNear(Vec3{15.5f, 0, 10.5f}));
    // More than four takes of 0.5 s pass here, yet a pose with a life of 0 goes on playing.
    runFor(2.1f);

    // The body is alive again, as somebody else.
    CustomBscPoseManager::Instance()->Close(caster);
    // Closing lets the current take run out: about 0.1 s of the fifth take is over, so the pose
    // still plays now and is gone after another 0.6 s.
    frame();
    EXPECT_TRUE(pose && pose->IsPlaying());
    runFor(0.6f);
    EXPECT_FALSE(pose);
}

} // namespace
