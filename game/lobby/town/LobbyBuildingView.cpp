#include "game/lobby/town/LobbyBuildingView.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/animation/PoseTweens.h"
#include "engine/widgets/Widgets.h"
#include "game/fx/effects/interface/BlurBackground.h"

DESCRIBE(LobbyBuildingView, CameraTween, blurplane, springMap, RoominFrom, returnSeconds)

void LobbyBuildingView::RoomIn(float springpos, const std::string& aniNeme) {
    springMap->target = {springpos, 0, 0};
    springMap->setEnabled(true);
    if (aniNeme.empty()) return;
    blurplane->object().setActive(true);
    CameraTween->setEnabled(true);
    if (!CameraTween->state(aniNeme)) return;
    CameraTween->play(aniNeme);
    run(BlurWhileMoving());
}

Routine LobbyBuildingView::BlurWhileMoving() {
    for (; CameraTween->isPlaying(); co_await nextFrame()) blurplane->Blur();
}

void LobbyBuildingView::RoomOut(const Action& fn) {
    const auto finish = [this, fn] {
        fn.callIfSet();
        blurplane->object().setActive(false);
    };
    blurplane->times = 1;
    CameraTween->stop();
    tweenTo<RotationTween>(CameraTween->object(), {}, returnSeconds);
    tweenTo<PositionTween>(CameraTween->object(), RoominFrom, returnSeconds)->finished += {this, finish};
}
