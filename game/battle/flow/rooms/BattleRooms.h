#pragma once
#include "game/foundation/Engine.h"

class LeaderArrow;
class ZephMainController;

/// Takes the party from one room to the next, and keeps what `ZephMainController` has worked out about the room.
///
///     ChangeRoom     the state is LEAVEROOM, the controls stop, and the screen fades to black
///     (the dungeon)  destroys the old room and builds the new one, in the state ENTERROOM
///     OnRoomEntered  the checkpoint is saved, and the screen fades back
///     AfterFadeOut   the room's fight starts, and the controls work again
///
/// A room that can't be built never reaches the last two: the dungeon gives the battle up instead.
class BattleRooms : public Object {
public:
    static constexpr int NotCounted = -1;

    explicit BattleRooms(ZephMainController& battle);

    void ChangeRoom(const std::string& roomID, const std::string& exitID);
    /// Where the way forks in a pyramid, a second arrow points to the side room once the fight is over.
    void CreatePyramidSecondSignpost(bool firstRoom);

    Vec3 nextExitPos;
    int thisRoomChestCount = NotCounted;
    /// 0 until a room has had a tower of that side.
    float PCTowerAtkRange = 0, EnemyTowerAtkRange = 0;

private:
    void RestoreTheTeam();
    void HandOverToTheOpeningsHero();
    void OnRoomEntered();
    void AfterFadeOut();
    Ref<LeaderArrow> CreatePyramidSignpost();
    Routine DestroyPyramidSignpost(Ref<LeaderArrow> arrow);

    Ref<ZephMainController> battle;
};
