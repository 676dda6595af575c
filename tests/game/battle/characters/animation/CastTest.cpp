// The sample heroes and monsters, with their real models, poses and takes.
#include "engine/animation/ClipPlayer.h"
#include "engine/physics/Colliders.h"
#include "engine/render/Camera.h"
#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/animation/attachments/WingParameter.h"
#include "game/data/bsc/BscDataParser.h"
#include "tests/support/BareScene.h"
#include "tests/support/GameTest.h"

namespace {

class CastTest : public GameTest {
protected:
    // Expects a model with a CharAnimation at its root and a Blob somewhere below, which is
    // switched off. The place is set before Init, so the first motion already begins there.
    static Ref<CharAnimation> figure(std::string_view model, int poseID, Vec3 place = {}) {
        const Ref<SceneObject> body = instantiate(concat("Model/", model));
        body->setPosition(place);
        body->findDescendant("Blob")->setActive(false);
        const Ref<CharAnimation> animation = body->get<CharAnimation>();
        animation->Init(poseID, nullptr);
        return animation;
    }

    /// Every take of the pose has its clip, and keeps its events within it.
    void checkMotions(CharAnimation& animation) {
        // The list is indexed by slot, and a slot's number is its AnimationID. An empty name means
        // that the pose lacks this motion, which is allowed.
        List<std::string> takes;
        ASSERT_TRUE(data.TryGetPoseList(animation.MotionID(), false, takes));
        for (int slot = 0; slot < takes.size(); ++slot) {
            if (takes[slot].empty()) continue;
            const auto id = static_cast<AnimationID>(slot);
            // A failed ASSERT leaves only this function, so the calling loop still goes on to the
            // next model. The body is then not destroyed.
            ASSERT_TRUE(animation.Play(id, true, AnimationHandler::EWrapMode::Once)) << takes[slot];
            const float length = animation.GetAnimationClip(id)->lengthSeconds;
            EXPECT_LE(animation.GetAnimationUsingTime(id), length) << takes[slot];
            // Frame is a time in seconds despite its name, so it can be compared with the clip's
            // length directly. A record beyond the end would not be reached by a motion played
            // once.
            for (const BscData& records : data.BscData().mFullDataList[takes[slot]]->mDataList)
                for (const Ref<BscFrameData>& record : records.mFrameDataList)
                    EXPECT_LE(record->Frame, length) << takes[slot];
            // Nothing is expected of the result; this runs the clip against the real body once.
            animation.m_Animation->sample();
        }
        // Keeps the bodies of a long table from piling up. The caller can't use the animation
        // afterwards, so this check has to be its last.
        animation.object().destroyNow();
    }

    Ref<SceneObject> stage() {
        spawn("Sun turn=50,-38,0\n  + Light color=#ffe2b8 intensity=0.8");
        spawn("Air\n  + Atmosphere ambient=#8c8ab4");
        instantiate("Model/Sample/Room");
        // From a height of 10 and tilted down by 36 degrees, the view's centre line meets the
        // floor near z = 0.8, since 10 / tan 36 is about 13.8.
        return spawn("Camera at=0,10,-13 turn=36,0,0\n  + Camera fieldOfView=35");
    }
};

TEST_F(CastTest, EveryHeroSkinAndMonsterHasItsPartsAndAllItsMotions) {
    // Both tables go through the same checks and differ only in the names of their columns. The
    // table's address later tells heroes from monsters, as only heroes are asked for a wing mount.
    for (const auto& [table, modelColumn, poseColumn] :
         {std::tuple{&data.mHeroTable, "HeroDataModelName", "HeroDataPoseID"},
          {&data.mMonsterTable, "ModelName", "PoseID"}})
        for (const int id : table->GetIDList()) {
            const TableRow row = table->Row(id);
            const std::string model = row.Get(modelColumn, "");
            SCOPED_TRACE(model);
            const Ref<CharAnimation> animation = figure(model, row.Get(poseColumn, 0));
            EXPECT_TRUE(animation->object().get<Collider>().as<CapsuleCollider>());
            EXPECT_TRUE(animation->APControl()->get<CapsuleCollider>()->isTrigger);
            EXPECT_TRUE(animation->TGP() && animation->TCA() && animation->Hips() && animation->TopPos());
            if (table == &data.mHeroTable)
                EXPECT_TRUE(animation->FindBone(animation->object().get<WingParameter>()->GetData(1).parentName));
            checkMotions(*animation);
        }
}

TEST_F(CastTest, APooledBodyTakesOnAnotherPose) {
    const Ref<CharAnimation> king = figure("Gloam_King", 1009);
    // The second pose is loaded onto a body that already has one. Both the take's name and the
    // blow below must come from pose 1012, and a count of exactly one shows that the event isn't
    // raised twice.
    king->Init_(1012);
    EXPECT_EQ(king->GetAnimationName(AnimationID::POP_01), "king_arrives");
    int blows = 0;
    king->m_BscCallBacks[CharAnimation::AttackPoint] = {king, [&blows](BscFrameData&) { ++blows; }};
    king->PlayAttack(AnimationID::ATTACK_02, false);
    runFor(1);
    EXPECT_EQ(blows, 1);
}

TEST_F(CastTest, UltraSkillsHaveNoCutInWhereTeamsMeet) {
    const Ref<BareScene> scene = spawn("Main tag=main_control")->add<BareScene>();
    for (const auto& [type, cutInEvents] : {std::pair{Game::BattleType::Normal, 4}, {Game::BattleType::PVP2, 0}}) {
        // Set before the hero is built, because the events are read straight from his clip without
        // playing it. The hero of the first round is still there in the second, so his four cut-in
        // events must not show up in the other's clip.
        scene->type = type;
        const Ref<CharAnimation> hero = figure("Dawn_Hero_Cassian", 11101);
        Dictionary<std::string, int> counts;
        for (const Ref<ClipEvent>& event : hero->m_Animation->state("cassian_ultimate_event")->clip->events())
            ++counts[event->operation];
        EXPECT_EQ(counts["OnEventCameraAnimation"] + counts["OnEventMonstersHide"], cutInEvents);
        EXPECT_EQ(counts["OnEventSkillEffect"], 1);
    }
}

TEST_F(CastTest, ADodgeCarriesTheRootForwardAndTheNextMotionFindsItAtRest) {
    const Ref<CharAnimation> hero = figure("Dawn_Hero_Aldric", 10101, {1, 0, 1});
    hero->object().setEuler({0, 90, 0});
    hero->PlayDodge(AnimationID::DODGE);
    frames(30);
    // Half a second in, the root is 3.5 units ahead along x, which is forward after the turn by 90
    // degrees.
    EXPECT_THAT(hero->APControl()->position(), IsNear(Vec3{4.5f, 0, 1}));
    frames(2);
    // Two frames later the root is back where the body was placed. A leftover offset would shift
    // the next motion.
    EXPECT_THAT(hero->APControl()->position(), IsNear(Vec3{1, 0, 1}));
}

TEST_F(CastTest, TheCutInCameraKeepsItsSubjectInView) {
    const Ref<SceneObject> camera = stage();
    for (const auto& [model, poseID, motion, size, seconds] :
         {std::tuple{"Dawn_Hero_Thora", 10701, AnimationID::SKILL_03, 1.f, 0.75f},
          {"Gloam_King", 1012, AnimationID::POP_01, 2.f, 3.6f}}) {
        const Ref<CharAnimation> subject = figure(model, poseID);
        subject->object().setLocalScale(Vec3::one * size);
        subject->object().setEuler({0, 180, 0});
        camera->setParent(subject->TCA());
        subject->Play(motion, true, AnimationHandler::EWrapMode::ClampForeverOnce);
        // The first third passes unchecked. The two shots then fall at two thirds and at the end,
        // for example at 2.4 and 3.6 seconds for the king.
        runFor(seconds / 3);
        for (int shot = 1; shot <= 2; ++shot) {
            runFor(seconds / 3);
            const Vec3 toChest = subject->Spine()->position() - camera->position();
            // A cosine above 0.95 keeps the chest within about 18 degrees of the view's centre
            // line.
            EXPECT_GT(dot(toChest.normalized(), camera->forward()), 0.95f) << model;
            screenshot(concat("CutIn_", model, shot));
        }
        // The camera is freed first, since it would otherwise be destroyed along with the subject
        // and be missing in the next round.
        camera->setParent(nullptr);
        subject->object().destroyNow();
    }
}

TEST_F(CastTest, LivingMonstersStandAndWingsSitOnTheBack) {
    stage();
    List<Ref<CharAnimation>> crowd;
    for (const int id : data.mMonsterTable.GetIDList()) {
        const TableRow row = data.mMonsterTable.Row(id);
        // Rows of five, 3 units apart and 3.5 deep. Place 7, for example, stands at x = 2 * 3 - 6
        // = 0 and z = 1 * 3.5 - 2 = 1.5; the division has to stay a whole-number one.
        const int place = crowd.size();
        crowd.add(
            figure(row.Get("ModelName", ""), row.Get("PoseID", 0), {place % 5 * 3.f - 6, 0, place / 5 * 3.5f - 2}));
        crowd.back()->object().setLocalScale(Vec3::one * row.Get("Bodysize", 1.f));
        crowd.back()->object().setEuler({0, 160, 0});
    }
    const Ref<CharAnimation> hero = figure("Dawn_Hero_Aldric", 10101, {1.5f, 0, -4});
    const WingParameter::Data mount = hero->object().get<WingParameter>()->GetData(1);
    const Ref<SceneObject> wings = instantiate("Model/Wing_Ember", hero->FindBone(mount.parentName));
    // The mount's values are relative to the bone, so they are applied once the wings hang on it.
    wings->setLocalPose(mount.localPosition, mount.localRotation, mount.localScale);
    runFor(1);

    screenshot("Crowd");
    // The hero isn't turned and looks along z, so his back is on the side of smaller z.
    EXPECT_LT(wings->position().z, hero->Spine()->position().z);
    // The limit grows with the body: a monster of scale 2 needs its head above 1.8.
    for (const Ref<CharAnimation>& monster : crowd)
        EXPECT_GT(monster->FindBone("head")->position().y, 0.9f * monster->object().localScale().y)
            << monster->object().name;
}

} // namespace
