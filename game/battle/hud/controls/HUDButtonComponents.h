#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"
#include "game/foundation/text/MString.h"

/// One of the votes on whether a `HUDButton` works and is seen. The button counts them in its next `UpdateState`.
class HUDButtonComponents : public Object {
public:
    explicit HUDButtonComponents(const Ref<Panel>& panel);
    ~HUDButtonComponents() override;

    bool Enable() const { return _enable; }
    bool Visable() const { return _visable; }
    void SetEnable(bool enable) { _enable = enable; }
    void SetVisable(bool visible) { _visable = visible; }

    /// Runs in every frame, just before the vote is counted.
    void AddAction(const Action& action) { updates += action; }
    virtual void UpdateState() { updates(); }
    virtual void Destroy();

protected:
    /// Shows the label, if there is one, with that text.
    void Show(const Ref<Label>& label, MExtensions::MString& text) const;

    Ref<Panel> parentPanel;

private:
    bool _enable = true, _visable = true;
    Event<void()> updates;
};

/// A vote that also shows a number.
class HUDButtonNumber : public HUDButtonComponents {
public:
    HUDButtonNumber(const Ref<Panel>& panel, const Ref<Label>& label);
    ~HUDButtonNumber() override;

    /// Also votes for the button. `Color::clear` leaves the label's colour as it is.
    void SetNumber(int number, Color color);
    void SetHide();
    void Destroy() override;

    int labelNumber = 0;

private:
    Ref<Label> label;
    MExtensions::MString labelString{16};
    Color labelColor = Color::white;
};

/// A cooldown: the seconds on a label, a fill that grows, and a vote against the button for as long as it runs.
class HUDButtonCD : public HUDButtonNumber {
public:
    /// The layers are the objects of the button's icon, its backing and its frame.
    HUDButtonCD(const Ref<Panel>& panel, const Ref<Slider>& slider, const Ref<Label>& label,
                List<Ref<SceneObject>> layers);
    ~HUDButtonCD() override;

    void SetCD(int cdTime, float sliderValue);
    void ResetCD();
    void UpdateState() override;
    void Destroy() override;

private:
    Ref<Slider> cdSlider;
    List<Ref<SceneObject>> layers;
};

/// A vote that also shows "120 / 300".
class HUDButtonStateLabel : public HUDButtonComponents {
public:
    HUDButtonStateLabel(const Ref<Panel>& panel, const Ref<Label>& label);
    ~HUDButtonStateLabel() override;

    /// The text changes only at the next `SetLabel`.
    void SetAmount(int amount) { currentAmount = amount; }
    void SetMaxAmount(int amount) { maxAmount = amount; }
    void SetLabel();
    void SetHide();
    void Destroy() override;

    int currentAmount = 0, maxAmount = 0;

private:
    Ref<Label> label;
    MExtensions::MString labelString{32};
};
