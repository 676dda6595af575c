#include "engine/animation/AnimationClip.h"
#include "engine/audio/Mixer.h"
#include "engine/render/ParticleEmitter.h"
#include "game/audio/AudioObject.h"
#include "game/battle/characters/animation/AnimationHandler.h"
#include "game/data/VersionControl.h"
#include "game/data/bsc/BscDataParser.h"
#include "game/fx/effects/GameSFX.h"
#include "game/fx/effects/SFXPools.h"
#include "tests/support/GameTest.h"

namespace {

class CharacterEffectsTest : public GameTest {
protected:
    using Placement = Game::ETransformType;
    using Kind = AnimationHandler::ESFXType;

    CharacterEffectsTest() {
        addFile("SFX/BSC/glow.tree", "glow\n  + ParticleEmitter durationSeconds=0.5");
        addFile("SFX/BSC/hum.tree", "hum\n  + ParticleEmitter loops");
    }

    Ref<GameSFX> give(std::string_view name, Kind kind = Kind::Other, Placement placement = Placement::Parent) {
        return handler->CreateCharacterPoolSFX(name, placement, kind);
    }
    /// One effect in each of the six lists.
    List<Ref<GameSFX>> giveAll(std::string_view name) {
        List<Ref<GameSFX>> effects;
        for (int kind = 0; kind < 6; ++kind) effects.add(give(name, static_cast<Kind>(kind)));
        return effects;
    }
    /// A letter for each: playing, running on its own, fading, or over.
    static std::string statesOf(const List<Ref<GameSFX>>& effects) {
        std::string letters;
        for (const Ref<GameSFX>& effect : effects)
            letters += effect->CanStopNotImmediate() ? (effect->Owner() ? 'p' : 'r') : effect->CanStop() ? 'f' : '-';
        return letters;
    }

    const Ref<SceneObject> hero = spawn("Hero at=3,0,0 turn=0,90,0\n  Reference\n    APControl\n    RightHand");
    const Ref<AnimationHandler> handler = hero->add<AnimationHandler>();
};

TEST_F(CharacterEffectsTest, AnEffectStaysFollowsOrHangsOnItsCharacter) {
    addFile("SFX/BSC/held.tree", "held\n  + AttachBonePosition BoneName=RightHand");
    addFile("SFX/BSC/lost.tree", "lost\n  + AttachBonePosition BoneName=Tail");
    handler->m_fAnimationSpeed = 2;
    const Ref<GameSFX> left = give("glow", Kind::Other, Placement::None), child = give("glow"),
                       follower = give("glow", Kind::FlyItem, Placement::AttachTransform);
    EXPECT_EQ(give("held")->object().parent()->name, "RightHand");
    EXPECT_EQ(give("lost")->object().parent()->name, "APControl");
    EXPECT_FALSE(give(""));

    hero->setLocalPose({7, 0, 0});
    frame();
    EXPECT_THAT(left->object().position(), IsNear(Vec3{3, 0, 0}));
    EXPECT_THAT(follower->object().position(), IsNear(Vec3{7, 0, 0}));
    EXPECT_THAT(follower->object().forward(), IsNear(Vec3::right));
    EXPECT_THAT(child->object().forward(), IsNear(Vec3::forward));

    handler->SetSFXsSpeed(3);
    EXPECT_EQ(child->PlaySpeed(), 3);
    EXPECT_EQ(follower->PlaySpeed(), 2);
    runFor(0.3f);
    EXPECT_TRUE(handler->IsSFXsEmpty());
}

TEST_F(CharacterEffectsTest, EachListEndsAtItsOwnOccasion) {
    const struct {
        const char *effect, *states;
        void (*occasion)(AnimationHandler&);
    } cases[] = {
        {"glow", "fpfppp", [](AnimationHandler& its) { its.ReleaseSomeBSCAssets(AnimationID::DODGE); }},
        {"hum", "fpfppp", [](AnimationHandler& its) { its.ReleaseSomeBSCAssets(AnimationID::DODGE); }},
        {"glow", "fppppp", [](AnimationHandler& its) { its.ReleaseSomeBSCAssets(its.PlayingAnimationID()); }},
        {"hum", "pppppp", [](AnimationHandler& its) { its.ReleaseSomeBSCAssets(its.PlayingAnimationID()); }},
        {"glow", "-r----", [](AnimationHandler& its) { its.ReleaseSFXs(); }},
        {"glow", "-r-p--", [](AnimationHandler& its) { its.ReleaseSFXsIgnoreBuff(); }},
        {"glow", "-r-pp-", [](AnimationHandler& its) { its.ReleaseSFXsOnPCOut(); }},
    };
    for (const auto& [effect, states, occasion] : cases) {
        const List<Ref<GameSFX>> effects = giveAll(effect);
        occasion(*handler);
        EXPECT_EQ(statesOf(effects), states) << effect;
        for (const Ref<GameSFX>& each : effects) each->Stop();
        EXPECT_TRUE(handler->IsSFXsEmpty());
    }
}

TEST_F(CharacterEffectsTest, AnEffectThatOutlivesItsCharacterRunsOutAndIsUsedAgain) {
    const Ref<GameSFX> effect = give("glow", Kind::BSCRemainOnChangePose);
    handler->ReleaseSFXs();
    hero->setActive(false);
    runFor(0.4f);
    EXPECT_TRUE(effect->object().isActive());
    EXPECT_THAT(effect->object().position(), IsNear(Vec3{3, 0, 0}));
    runFor(0.2f);
    EXPECT_EQ(SFXPools::Instance()->GetPoolSFX("glow", true, SFXPools::CharacterFolder), effect);
}

TEST_F(CharacterEffectsTest, ALoopThatIsLeftGoesOnUntilItsCharacterGoes) {
    const Ref<GameSFX> loop = give("hum", Kind::BSCRemainOnChangePose);
    const auto isPlaying = [&] { return loop->GetParticles()[0]->isPlaying(); };
    handler->ReleaseSFXs();
    runFor(3);
    EXPECT_TRUE(isPlaying());
    EXPECT_EQ(loop->eState(), GameSFX::EState::None);
    hero->setActive(false);
    hero->setActive(true);
    frame();
    EXPECT_FALSE(isPlaying());
}

TEST_F(CharacterEffectsTest, EffectsGoWithTheirCharacterAndWithTheRoom) {
    const Ref<GameSFX> old = give("hum");
    SFXPools::Instance()->Clear();
    EXPECT_TRUE(handler->IsSFXsEmpty());

    const Ref<GameSFX> child = give("hum"), follower = give("hum", Kind::Buff, Placement::AttachTransform);
    hero->destroy();
    frames(2);
    EXPECT_FALSE(old || child || follower);
}

TEST_F(CharacterEffectsTest, ATakesRecordPlaysTwoEffectsAndNeverDoublesALoop) {
    ASSERT_TRUE(data.BscData().ParseJson(R"({"chant": {"Take": "still", "SFX": [
        {"frame": 0, "SP1": "hum", "IP1": 1, "IP3": 0, "SP2": "glow", "IP2": 0, "IP4": 1},
        {"frame": 0, "SP1": "ThunderCall", "SP2": "glow"}, {"frame": 0, "SP1": "QTE", "SP2": "glow"},
        {"frame": 0, "SP1": "glow", "IP3": 6}]}})",
                                         "test"));
    for (const int record : {0, 0, 1, 2, 3})
        hero->send("OnEventSFX", {make<ClipEvent>(0, "", "chant", BscDataParser::CreatIntParameter(1, record))});
    EXPECT_EQ(World::allNamed("Hero/hum").size(), 1);
    EXPECT_EQ(World::allNamed("glow").size(), 2);
    EXPECT_THAT(World::allNamed("Hero/glow"), IsEmpty());
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("names no list")));
}

TEST_F(CharacterEffectsTest, AModelsOwnClipsPlayAndStopSounds) {
    setSwitch(VersionControl::GameVoiceSound);
    const auto raise = [this](std::string_view operation, int kind, std::string text) {
        EXPECT_TRUE(hero->send(operation, {make<ClipEvent>(0, "", std::move(text), kind)})) << operation;
        frame();
        List<std::string> playing;
        for (const auto& sound : Mixer::playbacks())
            if (sound->isPlaying()) playing.add(sound.as<AudioObject>()->audioID);
        return playing;
    };
    EXPECT_THAT(raise("__OnEventSound", 4, "blast"), IsEmpty());
    EXPECT_THAT(raise("__OnEventRandomSound", 0, "blast"), IsEmpty());
    EXPECT_THAT(raise("__OnEventRandomSound", 0, "[]"), IsEmpty());
    EXPECT_THAT(raise("__OnEventSound", 3, "blast"), ElementsAre("Sound/SE/blast"));
    EXPECT_THAT(raise("__OnEventStopSound", 0, "blast"), IsEmpty());
    EXPECT_THAT(raise("__OnEventRandomSound", 1, R"(["voice_m_hurt"])"), ElementsAre("Sound/voice/voice_m_hurt"));
}

} // namespace
