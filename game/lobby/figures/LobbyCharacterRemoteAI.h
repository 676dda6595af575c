#pragma once
#include "game/lobby/figures/LobbyCharacterAI.h"

/// Makes another player's hero look busy. It draws what to do next whenever it has stood long enough, and now and then
/// for no reason. One who has reached a place of battle may leave the town in a flash. The times and chances are the
/// town's `LobbyTuning`.
class LobbyCharacterRemoteAI : public LobbyCharacterAI {
public:
    enum class LobbyCharacterAIBehavior {
        Stay,
        FindNPCByAI,     ///< hurries to a place of battle
        FindNPCByRemote, ///< walks to any building
        FindOtherAI,     ///< follows a hero
        FindAPoint,
    };

    /// What a draw from 0 to 1 stands for. The four thresholds fall.
    static LobbyCharacterAIBehavior BehaviorFor(float draw, const std::array<float, 4>& thresholds);

    void SetLobbyCharacterBehavior(LobbyCharacterAIBehavior next);
    /// Leaves at once.
    void SetCharacterToDifferentScene();
    /// Tells the town not to count this hero any more.
    void HideThis();

    LobbyCharacterAIBehavior currentBehavior = LobbyCharacterAIBehavior::Stay;

protected:
    void WaitCondition() override;
    void TrackCondition() override;

private:
    static const Type description;

    void UpdateLobbyCharacterBehavior();
    void RandomBehavior();
    void OnReachedPlaceOfBattle();
    /// Nothing in a town without such a building.
    Ref<IController> DrawBuilding(bool onlyPlacesOfBattle) const;
    Ref<IController> FindOtherAICharacter() const;
    Vec3 FindRandomCurrentZonePoint() const;
    Routine AIWaitToLoadScene();
    void CreateLobbyFlash() const;

    /// The game times at which it draws anew, and at which it has stood long enough.
    double changeBehaviorTimer = 0, StayTimer = 0;
};
