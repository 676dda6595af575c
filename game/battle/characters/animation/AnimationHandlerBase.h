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
