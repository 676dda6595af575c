#pragma once
#include "game/foundation/Engine.h"

/// Base of the loading screens that show two teams and how far each has loaded: the lane mode's and the formation
/// arena's.
class TeamLoadingScreen : public Component {
public:
    /// Called for the lane mode's screen only; `isNewAram` stands for the guilds' siege.
    virtual void StartLoading(bool /*isNewAram*/) {}
    virtual void onLoadProgress(int progress, int count) = 0;
};
