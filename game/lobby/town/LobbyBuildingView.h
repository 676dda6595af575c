#pragma once
#include "game/foundation/Engine.h"

class BlurBackground;
namespace engine {
class ClipPlayer;
class SpringMover;
} // namespace engine

/// Takes the camera into a building and out again, with the town blurred behind. It is for a lobby that is a strip of
/// pictures to scroll; the town that the hero walks through has none.
class LobbyBuildingView : public Component {
public:
    /// Scrolls the strip there, and plays that clip of the camera unless the name is empty.
    void RoomIn(float springpos, const std::string& aniNeme);
    /// `fn` runs when the camera is back at `RoominFrom`.
    void RoomOut(const Action& fn);

    /// The camera's object, with its clips.
    Ref<ClipPlayer> CameraTween;
    Ref<BlurBackground> blurplane;
    Ref<SpringMover> springMap;
    Vec3 RoominFrom;
    float returnSeconds = 0.5f;

private:
    static const Type description;

    Routine BlurWhileMoving();
};
