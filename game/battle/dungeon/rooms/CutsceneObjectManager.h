#pragma once
#include "game/battle/dungeon/rooms/CutsceneObject.h"

class CharController;

/// Lets the player's hero leave a room by one of its cutscene objects, and plays an arrival by elevator.
///
/// The hero walks to the object by itself and is carried off, or follows a secret way. That brings it to the room's
/// cutscene point (see `DungeonRoomExit`), where the room changes as at any door. The dungeon's `eCutsceneType` tells
/// the next room which arrival to play.
class CutsceneObjectManager : public Object {
public:
    enum class ECutsceneState {
        Check, ///< waiting for the hero
        Auto,  ///< the hero is walking there
        End
    };

    void Init(List<Ref<CutsceneObject>> objects);
    /// The first that can be used from there, and the first of that type.
    Ref<CutsceneObject> GetCutsceneObject(Vec3 position) const;
    Ref<CutsceneObject> GetCutsceneObject(CutsceneObject::EType type) const;
    bool CanUseCutsceneObject(Vec3 position, Vec3& markerPosition) const;
    void ShowCutsceneConvey(bool shown);

    /// True when the hero sets out.
    bool UpdateCutsceneObject(const Ref<CharController>& hero);
    /// The hero has come to the object.
    void MoveToCallback();
    /// Sends the object back for the next hero, once the one who set out has fallen.
    void StartOverAfterDeath();
    /// Only an elevator has an arrival here.
    void PlayIn(const Ref<CharController>& hero, CutsceneObject::EType type);
    /// Gives the player a hero back that is on an object.
    void Clear();

    ECutsceneState eCutsceneState = ECutsceneState::Check;
    Ref<CharController> InterActPC;
    Ref<CutsceneObject> currentCutsceneObject;

private:
    void TakeControlOf(const Ref<CharController>& hero);
    void LiftHeroOffGround() const;
    void OnArrived();
    /// Nobody uses an object any more, and the player has the controls.
    static void SetDown();

    List<Ref<CutsceneObject>> cutsceneObjects;
};
