#pragma once
#include "game/foundation/Engine.h"

class ZephMainController;

namespace FightingBehavior {

/// For the modes whose time can't be stopped: what passes while the app is in the background is caught up afterwards,
/// at ten times the speed and without the controls.
class SpecialPauseCtrl : public Component {
public:
    void Init(const Ref<ZephMainController>& battle) { mainCtrl = battle; }

private:
    static constexpr float forwardSpeed = 10;
    static const Type description;

    void whenPaused(bool paused) override;
    void update() override;

    Ref<ZephMainController> mainCtrl;
    /// When the app went to the background, on the real clock.
    std::optional<double> pauseTime;
    /// The seconds that are still to be caught up.
    double pauseDuration = 0;
    /// The player's own speed, while they are.
    std::optional<float> VIPspeedReal;
};

} // namespace FightingBehavior
