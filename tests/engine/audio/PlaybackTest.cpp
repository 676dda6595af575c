#include "engine/assets/Folders.h"
#include "engine/audio/Mixer.h"
#include "engine/audio/Speakers.h"
#include "tests/support/EngineTest.h"

#include <thread>

namespace {

class Sounds : public EngineTest {
protected:
    /// A second of a level line, so that a sample tells the gain.
    static Ref<Playback> hum() {
        return make<Playback>(make<SoundClip>(SoundClip::Samples(44100, 32767), 1, 44100), "SE");
    }

    /// Lets frames and the device run side by side; the last left and right sample.
    Vec2 hear(float seconds) {
        List<float> samples;
        for (int i = 0; i < roundHalfAway(seconds / frameSeconds); ++i) {
            frame();
            samples = Speakers::listen(frameSeconds);
        }
        return {samples[samples.size() - 2], samples.back()};
    }
};

TEST_F(Sounds, AreHeardWithTheirDelayVolumesAndFade) {
    ASSERT_TRUE(Speakers::openLoopback());
    const Ref<Playback> sound = hum();
    sound->loops = true;
    sound->play(0.2f);
    EXPECT_EQ(hear(0.15f).x, 0);
    const float full = hear(1.5f).x;
    ASSERT_GT(full, 0.2f);

    Mixer::setVolume("SE", 0.5f);
    Mixer::setVolume("Music", 0);
    sound->volume.fadeTo(0.5f, 0);
    EXPECT_NEAR(hear(0.1f).x / full, 0.25f, 0.01f);

    sound->stop(1);
    for (const float left : {0.75f, 0.5f, 0.25f, 0.f}) EXPECT_NEAR(hear(0.25f).x / full, 0.25f * left, 0.005f);
    EXPECT_FALSE(sound->isPlaying());
}

TEST_F(Sounds, WithAPositionComeFromTheirSideAndFadeWithDistance) {
    ASSERT_TRUE(Speakers::openLoopback());
    Mixer::listener = spawn("Ears");
    Mixer::listener->setEuler({0, 180, 0});
    const Ref<Playback> sound = hum();
    sound->position = Vec3{5, 0, 0};
    sound->play();
    const Vec2 near = hear(0.1f);
    EXPECT_GT(near.x, 2 * near.y);
    sound->position = Vec3{20, 0, 0};
    EXPECT_NEAR(hear(0.1f).x / near.x, 0.25f, 0.01f);
}

TEST_F(Sounds, ShareTheDevicesSources) {
    ASSERT_TRUE(Speakers::openLoopback());
    for (int i = 0; i < 100; ++i) hum()->play();
    EXPECT_NEAR(hear(1.2f).x, 0, 1e-3f);
    EXPECT_THAT(Mixer::playbacks(), IsEmpty());
    hum()->play();
    EXPECT_GT(hear(0.1f).x, 0.2f);
}

TEST_F(Sounds, PauseGoOnAndEndWithoutADeviceWhileGameTimeStandsStill) {
    Clocks::scaled.speed = 0;
    const Ref<Playback> sound = hum();
    sound->play();
    runFor(0.25f);
    sound->pause(0.25f);
    runFor(2);
    EXPECT_TRUE(sound->isPaused());

    sound->play(0.5f);
    runFor(0.95f);
    EXPECT_TRUE(sound->isPlaying());
    EXPECT_EQ(sound->gain(), 1);
    runFor(0.1f);
    EXPECT_FALSE(sound->isPlaying());

    sound->play();
    EXPECT_TRUE(sound->isPlaying());
    EXPECT_EQ(sound->time(), 0);
}

TEST_F(Sounds, OfTheContentAllLoadAndMusicIsUnpackedAside) {
    for (const std::string& file : listFiles(Folders::content + "/Sound"))
        EXPECT_GT(Resources::load<SoundClip>(concat("Sound/", withoutExtension(file)))->lengthSeconds(), 0) << file;

    ASSERT_TRUE(Speakers::openLoopback());
    const Ref<Playback> music = make<Playback>(Resources::load<SoundClip>("Sound/bgm/bgm_Lobby"), "Music");
    music->loops = true;
    music->play();
    EXPECT_TRUE(runUntil([&] {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        return std::abs(Speakers::listen(frameSeconds).back()) > 0.01f;
    }));
}

TEST_F(Sounds, ComeFromWavFilesAndBrokenOnesAreNamed) {
    using namespace std::string_literals;
    const std::string head = "RIFF....WAVEfmt \x10\0\0\0\1\0\2\0\x40\x1f\0\0......\x10\0data\xff\xff\xff\xff"s;
    addFile("Beep.wav", head + std::string(16000, 'x'));
    addFile("Cut.wav", head.substr(0, 30));
    addFile("Noise.ogg", "OggS and no more");
    EXPECT_EQ(Resources::load<SoundClip>("Beep")->lengthSeconds(), 0.5f);
    EXPECT_FALSE(Resources::find<SoundClip>("Cut"));
    EXPECT_FALSE(Resources::find<SoundClip>("Noise"));
    EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("Cut.wav"), HasSubstr("Noise.ogg")));
}

} // namespace
