#pragma once
#include "game/audio/AudioObject.h"
#include "game/foundation/Singleton.h"

/// Plays the game's sounds and its one music by name, in six categories whose volumes follow `Option`.
///
/// Every play operation answers nothing when nothing plays: for an empty name, a missing file, a voice while voices
/// are switched off, or a sound that plays as often as it may already. Times are real seconds.
///
/// A name is that of a file under content/Sound, in the folder of its kind. Further takes lie beside it as "NAME-2",
/// "NAME-3" and so on, and are played in turn. Clips are read at their first use and kept until they are released,
/// which the changes between lobby and battle do. docs/animation.md tells more.
class GameSoundManager : public Singleton<GameSoundManager> {
public:
    static constexpr std::string_view SEFolderPath = "Sound/SE/", VoiceFolderPath = "Sound/voice/",
                                      UIFolderPath = "Sound/UI/", MusicFolderPath = "Sound/bgm/";
    static constexpr std::string_view MusicCategory = "Music", VoiceCategory = "voice", SystemCategory = "system",
                                      SECategory = "SE", LoopBuffCategory = "LoopBuffSE", UICategory = "UI";
    static constexpr std::array DefaultCategories{MusicCategory, VoiceCategory,    SystemCategory,
                                                  SECategory,    LoopBuffCategory, UICategory};

    // Volumes

    /// These three take their categories' volumes from the options.
    void SetBGMVolume();
    void SetVoiceVolume();
    void SetSEVolume();
    /// Silences all six categories, until the three above undo it.
    void SetVolumeSave();
    /// As it was set, whatever fades are under way; 0 for an unknown category.
    float GetCategoryVolume(std::string_view category) const { return m_volumes.valueOr(category); }
    /// Fades the looping buff sounds in or out.
    void FadeBuffSE(bool fadeIn);

    // Sounds

    /// A positive `maxInstances` is kept for this sound. Beyond it, the oldest makes room once it has been heard.
    Ref<AudioObject> PlaySound(std::string_view file, std::string_view folder, std::string_view category,
                               float delay = 0, bool loop = false, int maxInstances = 0, float volume = 1);
    Ref<AudioObject> PlaySoundUI(std::string_view name, float delay = 0, bool loop = false);
    Ref<AudioObject> PlaySoundSE(std::string_view name, float delay = 0, bool loop = false);
    Ref<AudioObject> PlaySoundCrossSE(std::string_view name, float delay = 0) { return PlaySoundSE(name, delay); }
    Ref<AudioObject> PlayVoice(std::string_view name, float delay = 0, bool loop = false);
    Ref<AudioObject> PlaySoundVoice(std::string_view name, float delay = 0) { return PlayVoice(name, delay); }
    void PlayVoiceUnlessPlaying(std::string_view name) {
        if (!IsPlaySoundVoice(name)) PlayVoice(name);
    }
    /// An announcer's line; all other sounds step back while it plays.
    Ref<AudioObject> PlaySoundSystemVoice(std::string_view name, float delay = 0);

    bool IsPlaySoundUI(std::string_view name) const { return IsPlaying(concat(UIFolderPath, name)); }
    bool IsPlaySoundVoice(std::string_view name) const { return IsPlaying(concat(VoiceFolderPath, name)); }

    /// Stops every instance. In battle the name alone counts.
    void StopSound(std::string_view file, std::string_view folder, float fadeOutSeconds = 0);
    void StopSE(std::string_view name, float fadeOutSeconds = 0) { StopSound(name, SEFolderPath, fadeOutSeconds); }
    void StopUI(std::string_view name, float fadeOutSeconds = 0) { StopSound(name, UIFolderPath, fadeOutSeconds); }
    void StopCategory(std::string_view category, float fadeOutSeconds = 0);

    /// Both stop the sounds whose clips they let go of.
    void ReleaseAllAudio();
    void ReleaseAudioNoMusic();

    // Music

    /// Does nothing when that music plays already. The old music makes way for a new one in any case; `stopCurrent`
    /// also stops it for an empty or a missing name.
    void PlayMusicBGM(std::string_view name, bool stopCurrent = true,
                      AudioItem::LoopMode loopMode = AudioItem::LoopMode::LoopSubitem, float fadeOutSeconds = 0);
    void PauseMusic();
    void RePlayMusic();
    /// Moves the playing music's own volume, which the category's multiplies. A new music begins at 1.
    void FadeMusic(float duration = 0, float volume = 0);
    /// The target of that fade; 1 without music.
    float MusicVolume() const { return m_music ? m_music->volume.target() : 1; }

private:
    static const Type description;

    void whenCreated() override;
    void whenDestroyed() override;
    void lateUpdate() override;

    void OnSettingChanged(std::string_view name, const Value& value);
    void SetVolume(std::initializer_list<std::string_view> categories, float volume);
    void ApplyVolumes() const;
    bool IsPlaying(const std::string& audioID) const;

    Dictionary<std::string, AudioItem> m_items; ///< by sound identifier
    Dictionary<std::string, float> m_volumes;
    Ref<AudioObject> m_music;
    Fader m_buffFade;
    Fader m_announcerDuck;
};
