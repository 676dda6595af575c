#pragma once
#include "game/foundation/Engine.h"

class HUDGameUI;
class PauseController;

/// Tells the hub, once in each second of battle time, how long the player's hero has still to wait for its revival.
class DeadMessageCountdown : public Component {
public:
    void Init(const Ref<HUDGameUI>& hub, const Ref<PauseController>& pause);
    void Play(float seconds);
    /// The hero is back: shows 0.
    void Stop();
    /// The player goes on with another hero, and waits for none: takes the message away.
    void Dismiss();

private:
    static const Type description;

    void update() override;

    Ref<HUDGameUI> gameUI;
    Ref<PauseController> pauseCtrl;
    float deadMessageTime = 0;
    /// The whole seconds that were shown last.
    int countTime = 0;
};
