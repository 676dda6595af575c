#include "game/ui/framework/counters/UICounters.h"

#include "engine/widgets/Widgets.h"

DESCRIBE(UICounter, ("private"), TimeTotal, PauseCounter)
DESCRIBE(UICountLabel, ("optional"), TargetLabel, ("private"), OnCountFinish, maxNum_)
DESCRIBE(UICountSlider, ("optional"), TargetSlider, ("private"), OnCountFinish, endNum_, maxNum_)

void UICounter::Count(float from, float to, float totalSeconds) {
    TimeTotal = totalSeconds;
    PauseCounter = false;
    stopRoutines();
    run(Counting(from, to));
}

Routine UICounter::Counting(float from, float to) {
    for (float elapsed = 0; elapsed < TimeTotal;) {
        if (!PauseCounter) {
            ShowCount(mix(from, to, elapsed / TimeTotal));
            elapsed += Clocks::scaled.delta();
        }
        co_await nextFrame();
    }
    ShowCount(to);
    CountEnd();
}

void UICountLabel::StartCountLabel(float start, float max, float totalSeconds, CountLabelCallBack onFinish) {
    maxNum_ = max;
    OnCountFinish = std::move(onFinish);
    if (!TargetLabel) TargetLabel = object().getBelow<Label>();
    if (TargetLabel) Count(start, max, totalSeconds);
}

void UICountLabel::StopCountLabel(const CountLabelCallBack& onStop) {
    stopRoutines();
    onStop.callIfSet(*this);
}

void UICountLabel::ShowCount(float count) { TargetLabel->setText(concat(truncateToInt(count))); }

void UICountSlider::StartCountSlider(float start, float end, float max, float totalSeconds,
                                     CountSliderCallBack onFinish) {
    endNum_ = end;
    maxNum_ = max;
    OnCountFinish = std::move(onFinish);
    if (!TargetSlider) TargetSlider = object().getBelow<Slider>();
    if (TargetSlider) Count(start, std::max(start, end), start < end ? totalSeconds : 0);
}

void UICountSlider::StopCountSlider(const CountSliderCallBack& onStop) {
    stopRoutines();
    onStop.callIfSet(*this);
}

void UICountSlider::ShowCount(float count) { TargetSlider->setValue(maxNum_ > 0 ? clamp01(count / maxNum_) : 0); }
