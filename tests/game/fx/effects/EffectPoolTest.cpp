/*
 * Plays small effect trees through the effect pool and follows a copy through its life: it is
 * taken, plays out or is stopped, is switched off and kept, and may be handed out again. The tests
 * step time themselves, so they can read a copy's state just before and after its computed end.
 * The later ones deal with limits on playing copies, users who hold on to a name's copies, and
 * effects that go along with another object.
 */
#include "engine/animation/ClipPlayer.h"
#include "engine/render/ParticleEmitter.h"
#include "game/battle/characters/actors/ActorTypes.h"
#include "game/fx/effects/FakeParentManager.h"
#include "game/fx/effects/GameSFX.h"
#include "game/fx/effects/SFXPools.h"
#include "tests/support/EngineTest.h"
#include "tests/support/Measure.h"

namespace {

class EffectPoolTest : public EngineTest {
protected:
    EffectPoolTest() {
        // It emits for half a second, and its particle lives for one.
        addFile("SFX/spark.tree", "spark\n  Glow\n    + ParticleEmitter burst=1 delaySeconds=0.1 durationSeconds=0.4");
        addFile("SFX/aura.tree", "aura\n  + ParticleEmitter loops perSecond=10 lifetime=0.2");
    }

    Ref<GameSFX> take(std::string_view name = "spark", bool limited = true) {
        const Ref<GameSFX> effect = pool->GetPoolSFX(name, limited, SFXPools::GeneralFolder);
        if (effect) effect->object().setPosition({});
        return effect;
    }
    static int countOf(std::string_view name, Search search) { return World::allNamed(name, search).size(); }
    // A null or destroyed effect does not count as parked, so a copy that was thrown away cannot
    // pass for one that was kept.
    static bool isParked(const Ref<GameSFX>& effect) {
        return effect && !effect->object().isSwitchedOn() && effect->eState() == GameSFX::EState::None;
    }

    const Ref<SFXPools> pool = SFXPools::Instance();
};

TEST_F(EffectPoolTest, AnEffectWaitsForItsVisibleParticlesAndIsUsedAgain) {
    spawn("Eye at=0,0,-10\n  + Camera");
    const Ref<GameSFX> seen = take(), unseen = take(), abrupt = take();
    // The camera stands at z -10 and looks towards +z, so this one is behind it.
    unseen->object().setPosition({0, 0, -50});
    abrupt->cantStopNotImmediate = true;
    EXPECT_EQ(seen->object().name, "spark");
    EXPECT_FLOAT_EQ(seen->lifeTime, 0.5f);

    runFor(0.45f);
    EXPECT_EQ(unseen->eState(), GameSFX::EState::Playing);
    // The effect ends at 0.1 + 0.4 = 0.5 seconds. The visible particle, born at 0.1, lives until
    // 1.1, so at 0.6 its effect still waits, while the other two are put away without waiting.
    runFor(0.15f);
    EXPECT_EQ(seen->eState(), GameSFX::EState::StopNotImmediate);
    EXPECT_TRUE(isParked(unseen));
    EXPECT_TRUE(isParked(abrupt));
    runFor(0.6f);
    EXPECT_TRUE(isParked(seen));

    Ref<GameSFX> again;
    EXPECT_EQ(allocationsDuring([&] { again = take(); }), 0);
    EXPECT_EQ(again, seen);
    runFor(0.2f);
    EXPECT_EQ(again->GetParticles()[0]->particles().size(), 1);
}

TEST_F(EffectPoolTest, EffectsRunAtTheBattlesSpeed) {
    const Ref<GameSFX> effect = take();
    pool->ChangeSFXSpeed(0.5f);
    runFor(0.4f);
    // LifeTime() is the time left: 0.5 - 0.4 * 0.5 = 0.3.
    EXPECT_NEAR(effect->LifeTime(), 0.3f, 0.01f);

    // A negative speed holds the effect still instead of running it backwards.
    pool->ChangeSFXSpeed(-1);
    const float age = effect->GetParticles()[0]->particles()[0].age;
    runFor(2);
    EXPECT_NEAR(effect->LifeTime(), 0.3f, 0.01f);
    EXPECT_EQ(effect->GetParticles()[0]->particles()[0].age, age);
}

TEST_F(EffectPoolTest, ClipsTimeAnEffectTooAndALoopNeverEnds) {
    addFile("SFX/Grow.clip", "Grow\n  + scale 0=0 2=1");
    addFile("SFX/Turn.clip", "Turn wrap=loop\n  + angles 0=0 1=360");
    addFile("SFX/once.tree", "once\n  + ClipPlayer clips=SFX/Grow");
    addFile("SFX/ever.tree", "ever\n  + ClipPlayer clips=SFX/Turn");
    const Ref<GameSFX> once = take("once"), ever = take("ever"), aura = take("aura");
    once->SetPlaySpeed(2);
    runFor(0.5f);
    // At speed 2 the clip is one second in after half a second, which is halfway through its two.
    EXPECT_NEAR(once->object().localScale().x, 0.5f, 0.02f);
    runFor(3);
    EXPECT_TRUE(isParked(once));
    EXPECT_TRUE(ever->CanStopNotImmediate() && aura->CanStopNotImmediate());
}

TEST_F(EffectPoolTest, FiftyPlayAtMostAndFifteenAreKept) {
    for (int i = 0; i < 50; ++i) ASSERT_TRUE(take());
    // The fifty-first limited take gets null, while an unlimited one still succeeds on top of the
    // fifty.
    EXPECT_FALSE(take());
    EXPECT_TRUE(take("spark", false));
    EXPECT_FALSE(take("no_such_effect"));
    runFor(0.6f);
    EXPECT_EQ(countOf("spark", Search::includeInactive), 15);

    pool->AllocatePoolSFX("aura", 20, SFXPools::GeneralFolder);
    EXPECT_EQ(countOf("aura", Search::activeOnly), 0);
    for (int i = 0; i < 20; ++i) take("aura");
    // The limit counts the copy about to be shown, so a limit of 1 leaves none playing. All twenty
    // are still there afterwards: copies allocated in advance are not cut down to fifteen.
    pool->StopOldForNew("aura", 1);
    frame();
    EXPECT_EQ(countOf("aura", Search::activeOnly), 0);
    EXPECT_EQ(countOf("aura", Search::includeInactive), 20);
}

TEST_F(EffectPoolTest, ACopyOnItsWayOutIsNotHandedOutAgain) {
    const Ref<GameSFX> doomed = take();
    doomed->m_DestoryWhenStop = true;
    doomed->Stop();
    // This take must pass over the stopped copy, or next would be destroyed along with it.
    const Ref<GameSFX> next = take();
    frame();
    EXPECT_FALSE(doomed);
    EXPECT_TRUE(next);
}

TEST_F(EffectPoolTest, TheShowLimitStopsThoseWithTheMostTimeLeft) {
    const List<Ref<GameSFX>> sparks{take(), take(), take()};
    frames(3);
    // Playing anew gives the first spark its full time back, three frames more than the others
    // have left.
    sparks[0]->Play();
    // Zero sets no limit, and four has room for the three and a newcomer.
    pool->StopOldForNew("spark", 0);
    pool->StopOldForNew("spark", 4);
    EXPECT_EQ(countOf("spark", Search::activeOnly), 3);

    // Two less the newcomer leaves one. The first goes for its longer time, and of the equal other
    // two the one taken later goes.
    pool->StopOldForNew("spark", 2);
    EXPECT_TRUE(isParked(sparks[0]));
    EXPECT_TRUE(sparks[1]->CanStop());
    EXPECT_TRUE(isParked(sparks[2]));
}

TEST_F(EffectPoolTest, ANamesCopiesGoWithItsLastUser) {
    const Ref<SceneObject> first = spawn("First"), second = spawn("Second");
    const Ref<GameSFX> shared = take("aura"), unclaimed = take();
    // The first user registers twice, yet a single removal must release it fully, or the copy
    // would outlive the second user's removal.
    for (const Ref<SceneObject>& user : {first, first, second}) pool->AddReferences("aura", user);
    pool->RemoveReferences(first);
    frame();
    EXPECT_TRUE(shared);
    pool->RemoveReferences(second);
    frame();
    EXPECT_FALSE(shared);
    EXPECT_TRUE(unclaimed);
}

TEST_F(EffectPoolTest, PartsStartAnewWhenAnAncestorComesBack) {
    const Ref<SceneObject> holder = spawn("Holder");
    const Ref<GameSFX> effect = take();
    effect->object().setParent(holder);
    runFor(0.2f);
    holder->setActive(false);
    runFor(5);
    holder->setActive(true);
    runFor(0.2f);
    // 0.5 - 0.2 - 0.2 = 0.1: the time before the break counts, the five hidden seconds do not. The
    // emitter begins again, so there is one new particle and not the old one as well.
    EXPECT_NEAR(effect->LifeTime(), 0.1f, 0.02f);
    EXPECT_EQ(effect->GetParticles()[0]->particles().size(), 1);
}

TEST_F(EffectPoolTest, OwnersLayersLastUntilTheEnd) {
    for (const auto& [kind, layer] : {std::pair{EICtrlType::Player, "PlayerSFX"},
                                      {EICtrlType::TutorialActor, "ActorSFX"},
                                      {EICtrlType::Monster, "Default"}}) {
        const Ref<GameSFX> effect = take();
        effect->Setlayer(kind);
        EXPECT_EQ(layerName(effect->object().find("Glow")->layer()), layer);
        effect->Stop();
        EXPECT_EQ(layerName(effect->object().find("Glow")->layer()), "Default");
    }
}

TEST_F(EffectPoolTest, AFollowerGoesAlongHidesAndOutlivesWhatItFollows) {
    const Ref<FakeParentManager> followers = FakeParentManager::Instance();
    const Ref<SceneObject> hero = spawn("Hero at=1,0,2 turn=0,90,0"), wolf = spawn("Wolf at=5,0,0");
    const Ref<GameSFX> effect = take();
    followers->Add(effect, hero);
    frame();
    EXPECT_THAT(effect->object().position(), IsNear(Vec3{1, 0, 2}));
    // The follower takes over the position but not the hero's quarter turn.
    EXPECT_THAT(effect->object().forward(), IsNear(Vec3::forward));

    followers->ExChange(hero, wolf);
    followers->Hide(hero);
    EXPECT_TRUE(effect->object().isActive());
    followers->Hide(wolf);
    runFor(2);
    EXPECT_FALSE(effect->object().isActive());
    // A hidden effect is inactive but not free, so the pool must hand out another.
    EXPECT_NE(take(), effect);

    followers->Show(wolf);
    runFor(0.2f);
    EXPECT_THAT(effect->object().position(), IsNear(Vec3{5, 0, 0}));
    EXPECT_EQ(effect->GetParticles()[0]->particles().size(), 1);

    wolf->destroyNow();
    frame();
    EXPECT_FALSE(followers->Contains(effect));
    runFor(0.5f);
    EXPECT_TRUE(isParked(effect));

    hero->setActive(false);
    followers->Add(take(), hero);
    EXPECT_FALSE(effect->object().isActive());
}

} // namespace
