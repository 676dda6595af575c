#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

namespace engine {
class Tween;
}

/// The page with two doors that closes over one scene and opens on the next. Its callers create and destroy it.
class UILoading : public Component {
public:
    enum class PlayType { CloseDoor, Loop, FullLoop, OpenDoor };

    /// Takes the place of the phase that plays. `onFinished` runs when the doors have come to rest, or after one round
    /// of a loop, which goes on; never inside the call.
    void play(PlayType type, Action onFinished = {}, bool firstPlay = false);

    /// Below the bar.
    void ShowTip(const std::string& text);

    Ref<Sprite> LoadingBar;
    Ref<Sprite> mask;
    /// They run from open to closed.
    List<Ref<Tween>> Leaves;
    /// Shown during the loops.
    Ref<SceneObject> Waiting;
    Ref<Label> Tip;
    /// Shown at a first play only.
    Ref<SceneObject> FirstPicture;
    float roundSeconds = 0;

private:
    static const Type description;

    Routine Play(PlayType type, Action onFinished);

    Routine m_phase;
};
