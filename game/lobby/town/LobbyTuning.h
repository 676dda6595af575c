#pragma once
#include "game/foundation/Engine.h"

/// How the town behaves, from the game's settings. A setting that is missing, and each item that a list lacks, keeps
/// the value given here.
struct LobbyTuning {
    static LobbyTuning FromSettings();

    /// Of the speed at which a hero walks to a building by itself.
    float AutoMoveSpeedMultiple = 1;

    // The other players. Times are seconds, from and to.
    std::array<float, 2> lobbyChangeBehaviorTime{3.5f, 60}, lobbyStayTime{3, 80}, lobbyChangeSceneWaitTime{3, 80};
    /// See `LobbyCharacterRemoteAI::BehaviorFor`.
    std::array<float, 4> lobbyChangeRandomBehavior{0.8f, 0.7f, 0.5f, 0.4f};
    /// The chance that one who has reached a place of battle leaves the town.
    float lobbyChangeScene = 0.4f;

    // The names of the buildings
    int NPCFontSize = 20;
    float NPCFontOffsetY = 0;
};
