#pragma once
#include "game/battle/ai/path/Steering.h"

class BscFullData;
class CharController;
class FightSkill;
class GridSystem;
class iAI;
class Influence;
class NPCController;

/// What all AIs share to follow a path. An AI never moves its actor: each frame `Seek` tells the actor the step that it
/// should take and turns it, and the actor's movement carries the step out as far as the walls allow.
class AICommon {
public:
    using Others = List<Ref<NPCController>>;

    static constexpr float probe = Steering::probe;

    /// One frame toward the path's first point, which is taken off when it is reached. A character that has no path or
    /// may not move stands still. In the endless dungeon it steers round the bosses. The grid isn't consulted.
    static void Seek(List<Vec3>& path, CharController& character, const Ref<GridSystem>& grid = nullptr);
    /// The same for any actor with an AI, as in the town: nothing slows it, stops it or turns it aside.
    static void Seek(List<Vec3>& path, iAI& ai, const Ref<GridSystem>& grid = nullptr);
    /// The way is blocked: gives the path up.
    static void BlockHandle(List<Vec3>& path) { path.clear(); }

    /// As in `Steering`. The character itself may be among the others.
    static Vec3 Separation(CharController& character, const Others& others);
    static Vec3 ObstacleAvoid(CharController& character, const Others& others, Vec3 direction);

    /// A rough measure of the damage that a take does: its blows with `skill`, and the projectiles that `influence`
    /// has.
    static int GetPower(const Ref<BscFullData>& take, const Ref<FightSkill>& skill, const Ref<Influence>& influence);
};
