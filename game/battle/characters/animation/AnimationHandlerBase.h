#pragma once
#include "game/foundation/Engine.h"

class NetworkRemoteCharacter;
namespace engine {
class ClipEvent;
class ClipPlayer;
} // namespace engine

/// What the animation of a fighter and that of a figure in the town have in common. Motions and wrap modes are plain
/// numbers here, as they travel between two devices.
class AnimationHandlerBase : public Component {
public:
    /// The highest step that a character walks up.
    static constexpr float m_fStepHeightMax = 0.75f;

    /// Builds the clips of a row of the table "pose".
    virtual void Init_(int /*poseID*/) {}
    virtual bool Play(int /*id*/, int /*wrapMode*/) { return true; }
    virtual bool IsPlaying(int /*id*/) { return false; }
    virtual int GetPlayingAnimationID() const { return 0; }
    /// -1 before the first motion.
    int PlayingAnimationWrapMode() const { return wrapMode; }
    void SetPlayingAnimationWrapMode(int mode) { wrapMode = mode; }
    /// The name must be in lower case.
    virtual Ref<SceneObject> FindBone(std::string_view /*boneName*/) const { return nullptr; }

    /// Whether the motion pushes the character forward, and by how many units a second.
    virtual bool HoldEventMove() const { return false; }
    virtual float HoldEventSpeed() const { return 0; }

    // Sounds by file name, each from its own folder. Times are seconds.

    static void PlaySoundSE(std::string_view file, float delay);
    static void PlaySoundVoice(std::string_view file, float delay);
    static void PlaySoundUI(std::string_view file, float delay);
    static void PlaySoundCrossSE(std::string_view file, float delay);
    static void StopSoundSE(std::string_view file, float fadeOut);
    static void StopSoundVoice(std::string_view file, float fadeOut);
    static void StopSoundUI(std::string_view file, float fadeOut);
    static void StopSoundCrossSE(std::string_view file, float fadeOut) { StopSoundSE(file, fadeOut); }
    /// For the events of a model's own clips, which call them "__OnEventSound", "__OnEventStopSound" and
    /// "__OnEventRandomSound". The event's integer picks one of the four kinds in the order above, its text is the
    /// file, or a JSON list of files to draw from, and its number is the delay or the fade.
    void OnClipSound(const ClipEvent& event);
    void OnClipStopSound(const ClipEvent& event);
    void OnClipRandomSound(const ClipEvent& event);

    /// False for a character that another device decides about.
    bool networkingIsMine() const;

    Ref<ClipPlayer> m_Animation;
    /// Root motion and walking ignore the navigation grid.
    bool DontNeedCollisionDetection = false;
    /// Its mirror in a battle on two devices.
    Ref<NetworkRemoteCharacter> networking;

protected:
    void whenCreated() override;

private:
    static const Type description;

    int wrapMode = -1;
};
