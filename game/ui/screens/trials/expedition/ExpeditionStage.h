#pragma once
#include "game/ui/screens/stages/map/UILevel.h"

namespace engine {
class ClipPlayer;
}

/// A stage on a part of the expedition's map: a door, and the rock that bars the road behind it until it is cleared.
/// The last of a part is a checkpoint, whose door is a castle's.
class ExpeditionStage : public Component {
public:
    enum class State { cleared, current, ahead };

    /// At rest, and deaf to taps: the current one's door is still shut.
    void Show(State state);
    /// For the stage that has just been won.
    Routine ClearTheRoad();
    /// From its end on the stage can be tapped.
    Routine OpenDoor();

    UILevel::LevelType type = UILevel::LevelType::CP;
    Ref<UILevel> uiLevel;
    Ref<ClipPlayer> ani, RockAni;
    /// The glow of the current stage and the burst as it opens; the glimmer of one ahead; the mark of a cleared one.
    Ref<SceneObject> LoopSFX, OpenSFX, StartSFX, ClearSprite, Hint;
    Ref<TouchArea> Collider;
    Ref<Label> Number;

private:
    static const Type description;
};
