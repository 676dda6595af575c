#include "game/ui/framework/pages/UILoading.h"

#include "engine/animation/Tween.h"
#include "engine/widgets/Widgets.h"

DESCRIBE(UILoading, LoadingBar, Tip, mask, roundSeconds, ("optional"), Leaves, Waiting, FirstPicture, ("private"),
         m_phase)

void UILoading::play(PlayType type, Action onFinished, bool firstPlay) {
    if (FirstPicture) FirstPicture->setActive(firstPlay);
    m_phase.stop();
    m_phase = run(Play(type, std::move(onFinished)));
}

void UILoading::ShowTip(const std::string& text) {
    Tip->setText(text);
    Tip->object().parent()->setActive(!text.empty());
}

Routine UILoading::Play(PlayType type, Action onFinished) {
    const bool loops = type == PlayType::Loop || type == PlayType::FullLoop;
    if (Waiting) Waiting->setActive(loops);
    if (type == PlayType::FullLoop) LoadingBar->setFill(1);
    for (const Ref<Tween>& leaf : Leaves) {
        leaf->stop();
        leaf->setProgress(type == PlayType::CloseDoor ? 0 : 1);
    }

    // The frame that builds a scene is long, and would swallow the doors' movement.
    co_await (loops ? realSeconds(roundSeconds) : nextFrame());
    for (const Ref<Tween>& leaf : Leaves) {
        if (type == PlayType::CloseDoor) leaf->playForward();
        if (type == PlayType::OpenDoor) leaf->playBackward();
    }
    while (Leaves.findIf([](const Ref<Tween>& leaf) { return leaf->isPlaying(); })) co_await nextFrame();
    onFinished.callIfSet();
}
