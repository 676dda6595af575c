#pragma once
#include "game/battle/characters/animation/AnimationHandler.h"

class DungeonRoomExit;

/// Moves a door. Its pose row uses four slots: `WAIT` is shut, `DEAD` opening, `DEAD_WAIT` open, `DEAD_REVIVE` closing.
class ExitAnimation : public AnimationHandler {
public:
    /// The door begins open.
    void Init(int poseID, const Ref<::CharController>& character) override;
    /// Ends a second before the motion does, when the gap is wide enough.
    Routine OpenDoor();
    void CloseDoor();

    void ProcessArtMove() override {}
    /// All doors of a room move together; only the one behind the party is heard closing, and the one ahead opening.
    void OnEventSound(const ClipEvent& event) override;

    Ref<DungeonRoomExit> dungeonRoomExit;

private:
    static const Type description;

    void CharAnimationUpdate() override;
};
