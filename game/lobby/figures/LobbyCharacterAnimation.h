#pragma once
#include "game/battle/characters/animation/AnimationHandler.h"

class LobbyCharacter;

/// The motions and sounds of a figure in the town. It is the battle's handler with three motions: standing, walking and
/// running. Others are heard only while the player's hero is within their `AudioRadius`.
class LobbyCharacterAnimation : public AnimationHandler {
public:
    void Initialize(int poseID, const Ref<LobbyCharacter>& figure);
    /// With -1, or for a model that brings its own clips, there are no motions.
    void Init_(int poseID) override;

    /// Loops that motion, unless it is playing already. One that the pose lacks is only noted.
    void CrossFadeTo(AnimationID id);
    void ResetToWait();
    bool IsPlayingMove() { return IsPlaying(AnimationID::MOVE) || IsPlaying(AnimationID::MOVE2); }
    /// For the motion that plays, and those that follow.
    void SetAnimationSpeed(float speed);
    void ProcessArtMove() override;
    /// Capes and plaits swing only at the better qualities.
    void ToggleDynamicBone(bool on);

    /// A sound that surrounds the figure.
    void AddSoundFile(const std::string& name, bool loops = true);
    bool InSoundArea() const { return m_isInSoundArea; }
    /// Starts or stops those sounds.
    void SetInSoundArea(bool isInside);

    // What the takes' events call
    void OnEventSound(const ClipEvent& event) override;
    void OnEventSFX(const ClipEvent& event);
    void OnEventAttackPoint(const ClipEvent&) {}
    void OnPreEventAttackPoint(const ClipEvent&) {}

private:
    struct AmbientSound {
        std::string name;
        bool loops;
        Ref<AudioObject> playing = nullptr;
    };

    static const Type description;

    void whenDestroyed() override;
    void lateUpdate() override;
    void PlayMotionSound(const std::string& name, bool loops);
    void StopMotionSounds();

    Ref<LobbyCharacter> m_Character;
    std::optional<int> m_poseID;
    List<AmbientSound> soundFiles;
    /// The looping sounds that the playing motion has started, by name.
    Dictionary<std::string, Ref<AudioObject>> m_motionSounds;
    bool m_isInSoundArea = false;
    /// How much of the root bone's way has been handed to the figure.
    float APControlMoveDistance = 0;
};
