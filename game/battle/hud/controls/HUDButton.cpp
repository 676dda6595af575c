#include "game/battle/hud/controls/HUDButton.h"

#include "engine/widgets/Widgets.h"
#include "engine/widgets/input/Pointers.h"
#include "game/battle/session/Scene3D.h"

DESCRIBE(HUDButton, ("optional"), uiButton, maskTexture, foregroundTexture, backgroundTexture, maskSprite,
         foregroundSprite, backgroundSprite, otherWidgets, marks, ("private"), m_Ctrl, parentPanel, EnablingCtrl,
         ButtonComponents, onClickActions, _Enable, _Visable, changeColorWhenEnabling, rapidFire, rapidStart,
         rapidFireGap, rapidFireGapTimer)
DESCRIBE(HUDFightingButton)

void HUDButton::Init(const Ref<Panel>& panel, bool changeColor, bool addingSend) {
    m_Ctrl = Scene3D::Scene3DInstance();
    parentPanel = panel;
    changeColorWhenEnabling = changeColor;
    rapidFire = false;
    if (!uiButton) uiButton = object().get<Button>();
    if (uiButton && addingSend) uiButton->onClick.addOnce({this, &HUDButton::Send});
    if (EnablingCtrl) return;
    EnablingCtrl = AddNewEnablingCtrl();
    if (!uiButton) return;
    // Who taps on through the end of a talk would waste a skill. The attack follows every press by itself.
    uiButton->onPress += {this, [this] { OnPress(!Pointers::isPressedInAHurry(uiButton->object())); }};
    uiButton->onRelease += {this, &HUDButton::StopRapidFire};
}

void HUDButton::Destroy() {
    m_Ctrl = nullptr;
    onClickActions.clear();
    for (const Ref<HUDButtonComponents>& vote : std::exchange(ButtonComponents, {})) vote->Destroy();
}

void HUDButton::SetEnable(bool value) {
    if (!EnablingCtrl) return;
    EnablingCtrl->SetEnable(value);
    UpdateState();
}

void HUDButton::SetActive(bool value) {
    if (!EnablingCtrl) return;
    EnablingCtrl->SetVisable(value);
    UpdateState();
}

void HUDButton::SetVisable(bool visible) {
    if (std::exchange(_Visable, visible) != visible) SetSprites(visible);
}

void HUDButton::UpdateState() {
    bool enabled = true, visible = true;
    for (int i = 0; i < ButtonComponents.size(); ++i) {
        const Ref<HUDButtonComponents> vote = ButtonComponents[i];
        vote->UpdateState();
        enabled &= vote->Enable();
        visible &= vote->Visable();
    }
    _Enable = enabled;
    SetVisable(visible);
    if (uiButton && uiButton->isUsable() != Enable()) uiButton->setUsable(Enable());
    if (!changeColorWhenEnabling) return;
    const Color color = _Enable ? Color::white : Color::gray;
    SetForegroundColor(color);
    if (const Ref<ImageWidget> mask = Mask()) mask->setColor(color);
}

Ref<HUDButtonComponents> HUDButton::AddNewEnablingCtrl() {
    return ButtonComponents.add(make<HUDButtonComponents>(parentPanel));
}

Ref<HUDButtonCD> HUDButton::AddCD(const Ref<Slider>& slider, const Ref<Label>& label) {
    List<Ref<SceneObject>> layers;
    for (const Ref<ImageWidget>& layer : {Foreground(), Background(), Ref<ImageWidget>(maskSprite)})
        if (layer) layers.add(&layer->object());
    const auto cooldown = make<HUDButtonCD>(parentPanel, slider, label, std::move(layers));
    ButtonComponents.add(cooldown);
    return cooldown;
}

Ref<HUDButtonNumber> HUDButton::AddArrow(const Ref<Label>& label) {
    const auto number = make<HUDButtonNumber>(parentPanel, label);
    ButtonComponents.add(number);
    return number;
}

Ref<HUDButtonStateLabel> HUDButton::AddStateLabel(const Ref<Label>& label) {
    const auto amounts = make<HUDButtonStateLabel>(parentPanel, label);
    ButtonComponents.add(amounts);
    return amounts;
}

bool HUDButton::IsSceneReady() const { return m_Ctrl && m_Ctrl->isLoadingCompleted; }

void HUDButton::update() {
    if (!IsSceneReady()) return;
    UpdateState();
    if (rapidFire) Send();
}

void HUDButton::Send() {
    if (!IsSceneReady() || !Enable()) return;
    if (rapidFire) {
        if (!rapidStart || rapidFireGapTimer > Clocks::real()) return;
        rapidFireGapTimer = Clocks::real() + rapidFireGap;
    }
    onClickActions();
}

void HUDButton::SendOnce() {
    if (rapidFire) return OnPress(true);
    Send();
    if (!rapidFire) return;
    // The press that a lesson awaited has switched the repeat back on, and the key is still down.
    OnPress(true);
    rapidFireGapTimer += rapidFireGap;
}

// A release counts also when the repeat has been switched off meanwhile, or the button would be found held later.
void HUDButton::OnPress(bool pressed) {
    if (pressed == rapidStart || (pressed && !(rapidFire && IsSceneReady()))) return;
    if (pressed) rapidFireGapTimer = Clocks::real();
    rapidStart = pressed;
    if (uiButton && uiButton->isUsable()) uiButton->showState(pressed ? ButtonState::pressed : ButtonState::normal);
}

void HUDButton::AddRapidFire(float gapSeconds) {
    rapidFire = true;
    rapidFireGap = gapSeconds;
}

void HUDButton::whenDisabled() {
    StopRapidFire();
    rapidFireGapTimer = -1;
}

void HUDButton::SetSprites(bool shown) {
    const auto show = [&](const Ref<Widget>& widget) {
        if (!widget) return;
        widget->setDirectPanel(parentPanel);
        widget->setEnabled(shown);
    };
    show(maskTexture);
    show(foregroundTexture);
    show(foregroundSprite);
    show(backgroundTexture);
    show(backgroundSprite);
    for (const Ref<Widget>& widget : otherWidgets) show(widget);
    if (maskSprite) maskSprite->setEnabled(shown);
    if (marks) marks->setActive(shown);
}

void HUDButton::SetForegroundColor(Color color) {
    if (const Ref<ImageWidget> foreground = Foreground()) foreground->setColor(color);
}

Ref<ImageWidget> HUDButton::Mask() const {
    return maskTexture ? Ref<ImageWidget>(maskTexture) : Ref<ImageWidget>(maskSprite);
}

Ref<ImageWidget> HUDButton::Foreground() const {
    return foregroundTexture ? Ref<ImageWidget>(foregroundTexture) : Ref<ImageWidget>(foregroundSprite);
}

Ref<ImageWidget> HUDButton::Background() const {
    return backgroundTexture ? Ref<ImageWidget>(backgroundTexture) : Ref<ImageWidget>(backgroundSprite);
}
