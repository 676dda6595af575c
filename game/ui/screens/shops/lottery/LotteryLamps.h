#pragma once
#include "game/foundation/Engine.h"

namespace engine {
class ClipEvent;
}
class UILightControl;
class UILightControlManager;

/// The lamps that decorate the lottery. The events of a looping clip on the same object switch them.
class LotteryLamps : public Component {
public:
    /// Each moves the pattern of its lamps on by one.
    void LightSwitch() { Rotate(surroundlight); }
    void StarSwitch() { Rotate(middlestar); }
    /// Lights the group of `startlight` that the event's integer names, and no other.
    void StartSwitch(const ClipEvent& event);

    List<Ref<UILightControl>> surroundlight, middlestar;
    List<Ref<UILightControlManager>> startlight;

private:
    static const Type description;

    void whenStarted() override;
    static void Rotate(const List<Ref<UILightControl>>& lamps);
};
