/*
 * Lets a monster model fall as a ragdoll and stand up again, twice in a row, because a reused body
 * goes through this in every life. InitRagdollComponents_ takes the authored bodies away and
 * remembers their number, StartRagdoll builds them anew with joints, and disabling the component
 * restores the pose.
 */
#include "game/battle/characters/monster/ReRagdoll.h"

#include "engine/physics/SwingJoint.h"
#include "tests/support/GameTest.h"

namespace {

using ReRagdollTest = GameTest;

TEST_F(ReRagdollTest, TumblesToTheFloorAndStandsAgainForEveryLife) {
    spawn("Floor at=0,-0.5,0\n  + BoxCollider size=60,1,60");
    const Ref<SceneObject> imp = instantiate("Model/Gloam_Imp");
    const Ref<SceneObject> head = imp->findDescendant("Head");
    const Vec3 standing = head->position();
    const int authored = imp->allBelow<RigidBody>().size();
    const Ref<ReRagdoll> ragdoll = imp->add<ReRagdoll>();
    imp->setLayer(layerNumber("DeathCollide"));

    for (int life = 0; life < 2; ++life) {
        ragdoll->InitRagdollComponents_();
        EXPECT_EQ(ragdoll->RagdollPartCount(), authored);
        EXPECT_TRUE(imp->allBelow<RigidBody>().empty());

        ragdoll->StartRagdoll(Vec3::up, ReRagdoll::ForceMode::Impulse);
        // One joint fewer than bodies, since the root part hangs on nothing.
        EXPECT_EQ(imp->allBelow<SwingJoint>().size(), authored - 1);
        const Vec3 thrown = head->get<RigidBody>()->velocity;
        EXPECT_THAT(thrown, IsWithin(Vec3{0, 8, 0}, 2));
        runFor(4);
        EXPECT_NEAR(head->position().y, 0.25f, 0.3f);
        EXPECT_LT(distance(head->position(), ragdoll->m_Hips->position()), 1);

        ragdoll->setEnabled(false);
        // The head must be exactly back where it stood, or the second life would start from a bent
        // pose.
        EXPECT_THAT(head->position(), IsNear(standing));
        EXPECT_TRUE(imp->allBelow<SwingJoint>().empty());
    }
}

} // namespace
