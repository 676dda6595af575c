#pragma once
#include "game/foundation/Engine.h"

class CJsonValue;

/// Has the server match a team for the ranked lanes or the guilds', and readies the session for that battle. Hired
/// heroes are taken from the session.
struct AramMatch {
    /// `onFound` gets the reply. A refusal has been told to the player when `onFailed` runs.
    void Request(const Callback<void(const CJsonValue&)>& onFound, const Action& onFailed) const;
    void EnterBattle() const;

    int LevelID() const;
    int TeamIndex() const;

    bool ofGuild = false;
    /// The player's own, the leader first.
    List<int> heroIDs;
    int points = 0;
};
