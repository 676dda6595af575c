#include "game/battle/hud/controls/HUDButtonComponents.h"

#include "engine/widgets/Widgets.h"

HUDButtonComponents::HUDButtonComponents(const Ref<Panel>& panel) : parentPanel(panel) {}
HUDButtonComponents::~HUDButtonComponents() = default;

void HUDButtonComponents::Destroy() {
    _enable = _visable = false;
    updates.clear();
}

void HUDButtonComponents::Show(const Ref<Label>& label, MExtensions::MString& text) const {
    if (!label) return;
    if (!label->isEnabled()) label->setDirectPanel(parentPanel);
    label->setEnabled(true);
    label->setText(text.ToString_NoGC());
}

HUDButtonNumber::HUDButtonNumber(const Ref<Panel>& panel, const Ref<Label>& label)
    : HUDButtonComponents(panel), label(label) {}
HUDButtonNumber::~HUDButtonNumber() = default;

void HUDButtonNumber::SetNumber(int number, Color color) {
    SetEnable(true);
    labelNumber = number;
    labelString.ClearAppend_Int(number);
    Show(label, labelString);
    if (label && color != Color::clear && color != labelColor) label->setColor(labelColor = color);
}

void HUDButtonNumber::SetHide() {
    if (label) label->setEnabled(false);
}

void HUDButtonNumber::Destroy() {
    HUDButtonComponents::Destroy();
    label = nullptr;
}

HUDButtonCD::HUDButtonCD(const Ref<Panel>& panel, const Ref<Slider>& slider, const Ref<Label>& label,
                         List<Ref<SceneObject>> layers)
    : HUDButtonNumber(panel, label), cdSlider(slider), layers(std::move(layers)) {}
HUDButtonCD::~HUDButtonCD() = default;

void HUDButtonCD::SetCD(int cdTime, float sliderValue) {
    SetNumber(cdTime, Color::clear);
    if (cdSlider) cdSlider->setValue(sliderValue);
    SetEnable(false);
}

void HUDButtonCD::ResetCD() {
    SetHide();
    if (cdSlider) cdSlider->setValue(1);
    SetEnable(Visable());
}

void HUDButtonCD::UpdateState() {
    HUDButtonNumber::UpdateState();
    for (const Ref<SceneObject>& layer : layers) {
        if (layer->isSwitchedOn() == Visable()) continue;
        if (const Ref<Widget> widget = layer->get<Widget>(); widget && Visable()) widget->setDirectPanel(parentPanel);
        layer->setActive(Visable());
    }
}

void HUDButtonCD::Destroy() {
    HUDButtonNumber::Destroy();
    cdSlider = nullptr;
    layers.clear();
}

HUDButtonStateLabel::HUDButtonStateLabel(const Ref<Panel>& panel, const Ref<Label>& label)
    : HUDButtonComponents(panel), label(label) {
    if (label) label->setWraps(false);
}
HUDButtonStateLabel::~HUDButtonStateLabel() = default;

void HUDButtonStateLabel::SetLabel() {
    SetEnable(true);
    labelString.ClearAppend_Int(currentAmount);
    labelString.Append(std::string_view(" / "));
    labelString.Append_Int(maxAmount);
    Show(label, labelString);
}

void HUDButtonStateLabel::SetHide() {
    if (label) label->setEnabled(false);
}

void HUDButtonStateLabel::Destroy() {
    HUDButtonComponents::Destroy();
    label = nullptr;
}
