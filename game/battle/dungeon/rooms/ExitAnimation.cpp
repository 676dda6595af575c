#include "game/battle/dungeon/rooms/ExitAnimation.h"

#include "engine/animation/AnimationClip.h"
#include "game/battle/dungeon/navigation/CollisionShape.h"
#include "game/battle/dungeon/navigation/GridSystem.h"
#include "game/battle/dungeon/rooms/DungeonRoom.h"
#include "game/battle/dungeon/rooms/DungeonRoomExit.h"
#include "game/battle/flow/ZephMainController.h"

DESCRIBE(ExitAnimation, ("private"), dungeonRoomExit)

namespace {

constexpr AnimationID doorShut = AnimationID::WAIT, doorOpening = AnimationID::DEAD, doorOpen = AnimationID::DEAD_WAIT,
                      doorClosing = AnimationID::DEAD_REVIVE;

} // namespace

void ExitAnimation::Init(int poseID, const Ref<::CharController>& character) {
    AnimationHandler::Init(poseID, character);
    Play(doorOpen, false, EWrapMode::ClampForeverOnce);
}

Routine ExitAnimation::OpenDoor() {
    if (PlayingAnimationID() == doorOpening || PlayingAnimationID() == doorOpen) co_return;
    Play(doorOpening, false, EWrapMode::ClampForeverOnce);
    const Ref<AnimationClip> clip = GetAnimationClip(doorOpening);
    co_await seconds(std::max(clip ? clip->lengthSeconds - 1 : 0, 0.f));
}

void ExitAnimation::CloseDoor() {
    if (PlayingAnimationID() == doorClosing || PlayingAnimationID() == doorShut) return;
    Play(doorClosing, false, EWrapMode::ClampForeverOnce);
    const Ref<GridSystem> grid = dungeonRoomExit->Room()->gridSystem;
    if (grid && !dungeonRoomExit->containsPortal) grid->DynamicScanListAdd(*dungeonRoomExit->Shape);
}

void ExitAnimation::CharAnimationUpdate() {
    const AnimationID motion = PlayingAnimationID();
    if (IsPlaying(motion) || IsLoop(motion)) return;
    if (motion == doorClosing) CrossFade(doorShut, false, EWrapMode::ClampForeverOnce);
    else if (motion == doorOpening) CrossFade(doorOpen, false, EWrapMode::ClampForeverOnce);
}

void ExitAnimation::OnEventSound(const ClipEvent& event) {
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    if (!battle) return;
    const std::string& exitID = object().parent()->name;
    if ((PlayingAnimationID() == doorClosing && exitID == battle->entryExitID) ||
        (PlayingAnimationID() == doorOpening && exitID == battle->nextExitID))
        AnimationHandler::OnEventSound(event);
}
