#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

/// Base of the counters that can be paused and stopped. They follow game time, and end exactly on their last value.
class UICounter : public Component {
public:
    float TimeTotal = 0;
    bool PauseCounter = true;

protected:
    /// Takes the place of a count that is under way.
    void Count(float from, float to, float totalSeconds);
    virtual void ShowCount(float count) = 0;
    virtual void CountEnd() = 0;

private:
    static const Type description;

    Routine Counting(float from, float to);
};

/// Counts the whole number in a label.
class UICountLabel : public UICounter {
public:
    using CountLabelCallBack = Callback<void(UICountLabel&)>;

    /// Does nothing without a label.
    void StartCountLabel(float start, float max, float totalSeconds, CountLabelCallBack onFinish = {});
    void StopCountLabel(const CountLabelCallBack& onStop = {});
    void CountEnd() override { OnCountFinish.callIfSet(*this); }
    float MaxNum() const { return maxNum_; }

    /// Without it, the first label on or below its object.
    Ref<Label> TargetLabel;
    CountLabelCallBack OnCountFinish;

private:
    static const Type description;

    void ShowCount(float count) override;

    float maxNum_ = 0;
};

/// Counts a slider's fill up, as a share of a maximum.
class UICountSlider : public UICounter {
public:
    using CountSliderCallBack = Callback<void(UICountSlider&)>;

    /// Does nothing without a slider. One that starts at or above its end finishes inside the call.
    void StartCountSlider(float start, float end, float max, float totalSeconds, CountSliderCallBack onFinish = {});
    void StopCountSlider(const CountSliderCallBack& onStop = {});
    void DisplayEndingValue() { ShowCount(endNum_); }
    void CountEnd() override { OnCountFinish.callIfSet(*this); }
    float EndNum() const { return endNum_; }
    float MaxNum() const { return maxNum_; }

    /// Without it, the first slider on or below its object.
    Ref<Slider> TargetSlider;
    CountSliderCallBack OnCountFinish;

private:
    static const Type description;

    void ShowCount(float count) override;

    float endNum_ = 0, maxNum_ = 0;
};
