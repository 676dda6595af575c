#include "game/audio/GameSoundManager.h"

#include "engine/audio/Mixer.h"
#include "game/assets/ReadAssetFile.h"
#include "game/data/CommonData.h"
#include "game/model/battle/BattleInfo.h"
#include "game/platform/Option.h"

DESCRIBE(GameSoundManager, PauseMusic, RePlayMusic, ReleaseAllAudio, ("private"), m_items, m_volumes, m_music,
         m_buffFade, m_announcerDuck)

namespace {

constexpr int usualInstanceLimit = 5;
constexpr float buffFadeSeconds = 0.5f;
constexpr float duckedVolume = 0.3f, duckSeconds = 0.5f;

/// The file of that name, and "NAME-2", "NAME-3" and so on as far as they go.
List<Ref<SoundClip>> LoadTakes(const std::string& audioID) {
    List<Ref<SoundClip>> takes;
    for (Ref<SoundClip> take = ReadAssetFile::Load<SoundClip>(audioID); take;
         take = ReadAssetFile::Load<SoundClip>(concat(audioID, '-', takes.size() + 1)))
        takes.add(take);
    return takes;
}

/// Calls `visit` for each of the manager's sounds that plays or is paused.
template<class F> void ForEachSound(F visit) {
    for (const Ref<Playback>& playback : Mixer::playbacks())
        if (auto* sound = dynamic_cast<AudioObject*>(playback.get());
            sound && (sound->isPlaying() || sound->isPaused()))
            visit(*sound);
}

template<class P> int CountPlaying(P matches) {
    int count = 0;
    ForEachSound([&](const AudioObject& sound) { count += sound.isPlaying() && matches(sound); });
    return count;
}

template<class P> void StopSoundsIf(float fadeOutSeconds, P matches) {
    ForEachSound([&](AudioObject& sound) {
        if (matches(sound)) sound.stop(fadeOutSeconds);
    });
}

/// Fades out the oldest sound that `matches`, unless they all loop or have only just begun. Without it, every second
/// blow of a quick row would be silent.
template<class P> bool MakeRoom(P matches) {
    constexpr float shortestHeardSeconds = 0.1f, fadeSeconds = 0.05f;
    bool hasRoom = false;
    ForEachSound([&](AudioObject& sound) {
        if (hasRoom || !sound.isPlaying() || sound.loops || sound.time() < shortestHeardSeconds || !matches(sound))
            return;
        sound.stop(fadeSeconds);
        hasRoom = true;
    });
    return hasRoom;
}

} // namespace

void GameSoundManager::whenCreated() {
    Option::Instance()->OnSettingChanged += {this, &GameSoundManager::OnSettingChanged};
    SetBGMVolume();
    SetVoiceVolume();
    SetSEVolume();
}

void GameSoundManager::whenDestroyed() {
    ReleaseAllAudio();
    Singleton::whenDestroyed();
}

void GameSoundManager::lateUpdate() {
    const bool isAnnouncing =
        CountPlaying([](const AudioObject& sound) { return sound.category == SystemCategory; }) > 0;
    const float duckTarget = isAnnouncing ? duckedVolume : 1;
    if (m_announcerDuck.target() != duckTarget) m_announcerDuck.fadeTo(duckTarget, duckSeconds);
    m_announcerDuck.advance(Clocks::unscaled.delta());
    m_buffFade.advance(Clocks::unscaled.delta());
    ApplyVolumes();
}

void GameSoundManager::OnSettingChanged(std::string_view name, const Value&) {
    if (isDestroyed()) return;
    const Option& option = *Option::Instance();
    if (name == option.bgmVolume.eventName) SetBGMVolume();
    if (name == option.voiceVolume.eventName) SetVoiceVolume();
    if (name == option.seVolume.eventName) SetSEVolume();
}

void GameSoundManager::SetBGMVolume() { SetVolume({MusicCategory}, Option::Instance()->bgmVolume()); }

void GameSoundManager::SetVoiceVolume() {
    SetVolume({VoiceCategory, SystemCategory}, Option::Instance()->voiceVolume());
}

void GameSoundManager::SetSEVolume() {
    SetVolume({SECategory, LoopBuffCategory, UICategory}, Option::Instance()->seVolume());
}

void GameSoundManager::SetVolumeSave() {
    for (const std::string_view category : DefaultCategories) SetVolume({category}, 0);
}

void GameSoundManager::FadeBuffSE(bool fadeIn) { m_buffFade.fadeTo(fadeIn ? 1 : 0, buffFadeSeconds); }

void GameSoundManager::SetVolume(std::initializer_list<std::string_view> categories, float volume) {
    for (const std::string_view category : categories) m_volumes[category] = volume;
    ApplyVolumes();
}

void GameSoundManager::ApplyVolumes() const {
    for (const auto& [category, volume] : m_volumes) {
        const float duck = category == SystemCategory ? 1 : m_announcerDuck.level();
        Mixer::setVolume(category, volume * duck * (category == LoopBuffCategory ? m_buffFade.level() : 1));
    }
}

Ref<AudioObject> GameSoundManager::PlaySound(std::string_view file, std::string_view folder, std::string_view category,
                                             float delay, bool loop, int maxInstances, float volume) {
    if (file.empty()) return nullptr;
    if (folder == VoiceFolderPath && !TheTables().IsVersionEnable(VersionControl::GameVoiceSound)) return nullptr;

    // A fight asks for many more sounds than get a place, and those shouldn't cost an allocation.
    static std::string audioID;
    audioID.assign(folder).append(file);
    AudioItem& item = m_items[audioID];
    if (item.takes.empty()) item.takes = LoadTakes(audioID);
    if (item.takes.empty()) {
        Log::writeOnce(LogKind::warning, concat("There is no sound \"", audioID, "\"."));
        return nullptr;
    }
    if (maxInstances > 0) item.MaxInstanceCount = maxInstances;
    const auto takesAPlace = [&](const AudioObject& other) {
        return other.audioID == audioID && other.category == category && !other.isStopping();
    };
    if (item.MaxInstanceCount > 0 && CountPlaying(takesAPlace) >= item.MaxInstanceCount && !MakeRoom(takesAPlace))
        return nullptr;

    const double startsAt = Clocks::unscaled.now() + delay;
    const int copies =
        CountPlaying([&](const AudioObject& other) { return takesAPlace(other) && other.startsAt == startsAt; });
    const Ref<AudioObject> sound = item.IdleInstance(category, audioID);
    sound->loops = loop;
    sound->startsAt = startsAt;
    // A blow that hits many would be a bang otherwise: copies that begin together add up in step.
    sound->volume = Fader(volume / static_cast<float>(1 + copies));
    sound->play(delay);
    return sound;
}

Ref<AudioObject> GameSoundManager::PlaySoundUI(std::string_view name, float delay, bool loop) {
    return PlaySound(name, UIFolderPath, UICategory, delay, loop);
}

Ref<AudioObject> GameSoundManager::PlaySoundSE(std::string_view name, float delay, bool loop) {
    return PlaySound(name, SEFolderPath, SECategory, delay, loop, usualInstanceLimit);
}

Ref<AudioObject> GameSoundManager::PlayVoice(std::string_view name, float delay, bool loop) {
    return PlaySound(name, VoiceFolderPath, VoiceCategory, delay, loop, usualInstanceLimit);
}

Ref<AudioObject> GameSoundManager::PlaySoundSystemVoice(std::string_view name, float delay) {
    return PlaySound(name, VoiceFolderPath, SystemCategory, delay, false, usualInstanceLimit);
}

bool GameSoundManager::IsPlaying(const std::string& audioID) const {
    return CountPlaying([&](const AudioObject& sound) { return sound.audioID == audioID; }) > 0;
}

void GameSoundManager::StopSound(std::string_view file, std::string_view folder, float fadeOutSeconds) {
    if (file.empty()) return;
    const std::string audioID = concat(folder, file);
    const bool inBattle = BattleInfo::Instance() && BattleInfo::Instance()->inBattle;
    StopSoundsIf(fadeOutSeconds, [&](const AudioObject& sound) {
        return inBattle ? fileNameOf(sound.audioID) == file : sound.audioID == audioID;
    });
}

void GameSoundManager::StopCategory(std::string_view category, float fadeOutSeconds) {
    StopSoundsIf(fadeOutSeconds, [&](const AudioObject& sound) { return sound.category == category; });
    if (category == MusicCategory) m_music = nullptr;
}

void GameSoundManager::ReleaseAllAudio() {
    StopCategory(MusicCategory);
    ReleaseAudioNoMusic();
}

// A music that still plays holds its own clip.
void GameSoundManager::ReleaseAudioNoMusic() {
    StopSoundsIf(0, [](const AudioObject& sound) { return sound.category != MusicCategory; });
    for (const auto& [audioID, item] : std::exchange(m_items, {}))
        if (!IsPlaying(audioID))
            for (const Ref<SoundClip>& take : item.takes) Resources::unload(take.get());
}

void GameSoundManager::PlayMusicBGM(std::string_view name, bool stopCurrent, AudioItem::LoopMode loopMode,
                                    float fadeOutSeconds) {
    if (m_music && m_music->isPlaying() && m_music->audioID == concat(MusicFolderPath, name)) return;
    const Ref<AudioObject> next =
        PlaySound(name, MusicFolderPath, MusicCategory, 0, loopMode != AudioItem::LoopMode::DoNotLoop);
    if (!next && !stopCurrent) return;

    // Only the last music fades: one that is still fading from an earlier change ends now.
    StopSoundsIf(0, [&](const AudioObject& sound) {
        return sound.category == MusicCategory && m_music != &sound && next != &sound;
    });
    if (m_music) m_music->stop(fadeOutSeconds);
    m_music = next;
}

void GameSoundManager::PauseMusic() {
    if (m_music) m_music->pause();
}

void GameSoundManager::RePlayMusic() {
    if (m_music) m_music->play();
}

void GameSoundManager::FadeMusic(float duration, float volume) {
    if (m_music) m_music->volume.fadeTo(volume, duration);
}
