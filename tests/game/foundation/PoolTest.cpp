#include "engine/animation/ClipPlayer.h"
#include "engine/render/MeshRenderer.h"
#include "game/foundation/pools/NewObjectPool.h"
#include "game/foundation/pools/SimplePool.h"
#include "game/fx/effects/GameSFX.h"
#include "tests/support/EngineTest.h"
#include "tests/support/Measure.h"

namespace {

class PooledCrate : public PoolUnit {
public:
    void OnPool() override { dents = 0; }

    int dents = 0;

private:
    static const Type description;
};
DESCRIBE(PooledCrate, ("private"), dents)

class CratePool : public NewObjectPool<PooledCrate> {
    static const Type description;
};
DESCRIBE(CratePool)

class PoolTest : public EngineTest {
protected:
    PoolTest() { pool->ParentFolder = folder; }

    Ref<PooledCrate> crate(std::string_view more = "") {
        return spawn(concat("Crate at=1,2,3\n  + PooledCrate\n  Lid\n", more))->get<PooledCrate>();
    }

    Ref<SceneObject> folder = SceneObject::create("Folder");
    Ref<CratePool> pool = folder->add<CratePool>();
};

TEST_F(PoolTest, GivesCleanObjectsBackInTheOrderOfHandingIn) {
    pool->AddSource("oak", crate());
    const Ref<PooledCrate> first = pool->Get("oak"), second = pool->Get("oak");
    EXPECT_EQ(first->object().name, "oak");
    first->dents = 3;
    first->object().setParent(nullptr);
    first->object().setLocalPose({4, 0, 4}, Quat::fromEuler({0, 90, 0}));

    for (const Ref<PooledCrate>& each : {first, second, first}) NewObjectPool<PooledCrate>::Instance()->Add(each);
    EXPECT_EQ(pool->GetPoolCount("oak"), 2);
    EXPECT_TRUE(first->isPooled);
    EXPECT_FALSE(first->object().isActive());

    EXPECT_EQ(pool->Get("oak"), first);
    EXPECT_EQ(first->dents, 0);
    EXPECT_FALSE(first->isPooled);
    EXPECT_TRUE(first->object().find("Lid")->isActive());
    EXPECT_EQ(first->object().parent(), folder);
    EXPECT_EQ(first->object().localToWorld(), Mat4());
}

TEST_F(PoolTest, AFullQueueDestroysNewcomersButNeverWhatItHolds) {
    pool->MaxPoolLimit = 1;
    pool->AddSource("oak", crate());
    const Ref<PooledCrate> kept = pool->Get("oak"), surplus = pool->Get("oak");
    for (const Ref<PooledCrate>& each : {kept, surplus, kept}) pool->Add(each);
    EXPECT_EQ(pool->Get("oak"), kept);
    pool->Add(surplus);
    frame();

    EXPECT_TRUE(kept);
    EXPECT_FALSE(surplus);
    EXPECT_TRUE(surplus->isPooled);
    EXPECT_EQ(pool->GetPoolCount("oak"), 0);
}

TEST_F(PoolTest, MakesOnlyWhatItIsToldTo) {
    EXPECT_FALSE(pool->Get("oak"));
    EXPECT_THAT(takeErrors(),
                ElementsAre("Allocate_Drop Error: Trying to allocat :oak but is not contains in source."));
    EXPECT_FALSE(pool->CloneSource("oak"));

    pool->AddSource("oak", crate());
    EXPECT_THROW(pool->AddSource("oak", crate()), Fault);
    pool->NumToAllocate = 0;
    EXPECT_FALSE(pool->Get("oak"));
    EXPECT_FALSE(pool->NeedsCopies("oak"));
    pool->AllocateFromSource("oak", 30);
    EXPECT_EQ(pool->GetPoolCount("oak"), 25);
    EXPECT_EQ(folder->children().size(), 26);
}

TEST_F(PoolTest, SkipsWhatWasDestroyedWhileItWaited) {
    pool->AddSource("oak", crate());
    const Ref<PooledCrate> lost = pool->Get("oak");
    pool->Add(lost);
    lost->object().destroyNow();
    EXPECT_TRUE(pool->Get("oak"));
}

TEST_F(PoolTest, ReleasesByNameAndAltogether) {
    for (const char* name : {"oak", "ash"}) {
        pool->AddSource(name, crate());
        pool->AllocateFromSource(name, 3);
    }
    pool->Release("oak");
    pool->Remove("ash");
    frame();
    EXPECT_FALSE(pool->IsContainsSource("oak"));
    EXPECT_EQ(folder->children().size(), 3);

    const Ref<PooledCrate> inUse = pool->Get("ash");
    pool->ClearAll();
    pool->Add(inUse);
    frame();
    EXPECT_THAT(folder->children(), IsEmpty());
    EXPECT_EQ(pool->GetPoolCount("ash"), 0);
}

TEST_F(PoolTest, AnAnimatedObjectStaysOnWithItsBehavioursDisabled) {
    pool->AddSource("oak", crate("  + ClipPlayer\n  + MeshRenderer shape=quad"));
    const Ref<PooledCrate> animated = pool->Get("oak");
    SceneObject& object = animated->object();
    EXPECT_TRUE(animated->isRunning());

    pool->Add(animated);
    EXPECT_TRUE(object.isActive());
    EXPECT_FALSE(animated->isEnabled());
    EXPECT_FALSE(object.get<ClipPlayer>()->isEnabled());
    EXPECT_TRUE(object.get<MeshRenderer>()->isEnabled());
    EXPECT_FALSE(object.find("Lid")->isSwitchedOn());
}

TEST_F(PoolTest, TheShadowAloneKeepsItsScale) {
    CratePool::isNPCPool = true;
    const Ref<SceneObject> built = spawn("Crate scale=4\n  Lid scale=2\n  Blob scale=3");
    pool->AddSource("oak", built->add<PooledCrate>());
    const Ref<PooledCrate> copy = pool->Get("oak");
    CratePool::isNPCPool = false;

    ASSERT_EQ(copy->Blob, copy->object().find("Blob"));
    EXPECT_EQ(copy->Blob->localScale().x, 3);
    EXPECT_EQ(copy->object().find("Lid")->localScale().x, 1);
    EXPECT_EQ(copy->object().localScale().x, 4);
}

TEST_F(PoolTest, AHandInClearsTheEffectsLeftInTheFolder) {
    pool->AddSource("oak", crate());
    const Ref<PooledCrate> burning = pool->Get("oak");
    const Ref<SceneObject> fire = spawn("Fire\n  + GameSFX", &burning->object()),
                           elsewhere = spawn("Fire\n  + GameSFX");
    pool->Add(burning);

    EXPECT_FALSE(fire);
    EXPECT_TRUE(elsewhere);
}

TEST_F(PoolTest, HudPiecesWaitSwitchedOnOffTheScreen) {
    pool->Allocate2D(spawn("Digits\n  Glow off"), 2);
    ASSERT_EQ(pool->GetPoolCount("Digits"), 2);
    const Ref<PooledCrate> piece = pool->Get2D("Digits");
    EXPECT_TRUE(piece->object().find("Glow")->isActive());

    piece->object().setLocalPosition({});
    pool->Add2D(piece);
    EXPECT_TRUE(piece->object().isActive());
    EXPECT_EQ(piece->object().localPosition(), (Vec3{-5000, 0, 0}));
}

TEST_F(PoolTest, AForcedTakeGetsAPieceInUseNeverASourceOrAnIdleOne) {
    pool->NumToAllocate = 0;
    for (const char* name : {"heal", "hit"}) {
        pool->AddSource2D(name, crate());
        pool->AllocateFromSource2D(name, 1);
    }
    const Ref<PooledCrate> shown = pool->Get2D("hit");
    shown->dents = 1;

    EXPECT_FALSE(pool->Get2D("hit", false));
    EXPECT_EQ(pool->Get2D("hit", true), shown);
    EXPECT_EQ(shown->dents, 0);
    EXPECT_EQ(pool->GetPoolCount("hit"), 0);
    EXPECT_EQ(pool->GetPoolCount("heal"), 1);
}

TEST_F(PoolTest, AWarmPoolAllocatesNothing) {
    const std::string name = "a name too long for a short string";
    pool->AddSource(name, crate());
    pool->AllocateFromSource(name, 5);
    const auto reuseAll = [&] {
        for (int i = 0; i < 20; ++i) pool->Add(pool->Get(name));
    };
    reuseAll();
    frame();

    EXPECT_EQ(allocationsDuring(reuseAll), 0);
}

TEST_F(PoolTest, TheSimplePoolLendsEachObjectOnce) {
    List<Ref<PooledCrate>> strangers;
    SimplePool<PooledCrate> tags(2, folder,
                                 {nullptr, [&strangers](Ref<PooledCrate> stranger) { strangers.add(stranger); }});
    tags.CloneToPool(2, spawn("Tag at=1,1,1"));
    const Ref<PooledCrate> first = tags.GetObject(), second = tags.GetObject();
    EXPECT_NE(first, second);
    EXPECT_EQ(first->object().position(), Vec3());
    EXPECT_FALSE(tags.GetObject());

    second->object().setParent(nullptr);
    tags.ReturnToPool(second);
    tags.AddNew(second);
    tags.ReturnToPool(crate());
    EXPECT_EQ(second->object().parent(), folder);
    EXPECT_EQ(strangers.size(), 1);
    EXPECT_EQ(tags.Count(), 1);
    EXPECT_EQ(tags.TotalCount(), 2);
    EXPECT_EQ(tags.GetObject(), second);

    tags.ClearAll();
    frame();
    EXPECT_THAT(folder->children(), IsEmpty());
}

} // namespace
