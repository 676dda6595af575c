#pragma once
#include "game/foundation/Engine.h"

class ZephMainController;

/// Brings the treasure goblin in, at most once a battle. The dungeon rolls the chance as a room is entered; a few
/// seconds later the goblin appears near the hero and the doors close, unless the mission has ended or the party has
/// left by then.
class TreasureGoblin : public Object {
public:
    explicit TreasureGoblin(ZephMainController& battle);

    /// The step of each frame in which it may come.
    void Update();
    void ForgetChance();
    bool IsAppearing() const { return !appearance.isDone(); }

private:
    Routine SPopIntoGoblin();
    /// False when it can't be made.
    bool Appear();

    Ref<ZephMainController> battle;
    /// The room's chance has been taken up; and when the goblin is due, on the scaled clock.
    bool intoGoblin = false;
    std::optional<double> dueAt;
    bool intoGoblinPoped = false;
    Routine appearance;
};
