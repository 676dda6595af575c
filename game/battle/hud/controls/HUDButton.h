#pragma once
#include "game/battle/hud/controls/HUDButtonComponents.h"

class Scene3D;

/// A button of the battle's HUD.
///
/// Several parties have a say in whether it works and whether it is seen: the HUD as a whole, a lesson, a cooldown, the
/// hero's mana. Each holds a `HUDButtonComponents` of its own and sets only that, so none undoes another; the button is
/// enabled, and visible, while all of them agree. It may repeat while it is held, by the real clock.
///
///     button->Initialize(panel);
///     button->AddOnClickAction({this, &Corner::Pause});
///     const auto lock = button->AddNewEnablingCtrl();      // later: lock->SetEnable(false)
///
/// It does nothing until the scene has finished loading.
class HUDButton : public Component {
public:
    /// With `addingSend` a tap sends the click actions.
    void Init(const Ref<Panel>& panel, bool changeColor, bool addingSend);
    void Destroy();

    // The votes

    /// These two set the button's own vote, and take effect at once.
    virtual void SetEnable(bool value);
    virtual void SetActive(bool value);
    /// A hidden button is never enabled.
    bool Enable() const { return _Enable && _Visable; }
    bool Visable() const { return _Visable; }
    void SetVisable(bool visible);
    void UpdateState();

    Ref<HUDButtonComponents> AddNewEnablingCtrl();
    /// Over the button's own layers.
    Ref<HUDButtonCD> AddCD(const Ref<Slider>& slider, const Ref<Label>& label);
    Ref<HUDButtonNumber> AddArrow(const Ref<Label>& label);
    Ref<HUDButtonStateLabel> AddStateLabel(const Ref<Label>& label);

    // Pressing

    void AddOnClickAction(const Action& action) { onClickActions += action; }
    void RemoveClickAction(const Action& action) { onClickActions -= action; }
    /// Runs the click actions, if it is enabled and, for one that repeats, held and due.
    void Send();
    /// As a key does it: one that repeats counts as held until `StopRapidFire`.
    void SendOnce();
    void OnPress(bool pressed);
    void StopRapidFire() { OnPress(false); }
    void AddRapidFire(float gapSeconds);
    void SetRapidFire(bool value) { rapidFire = value; }

    // The look

    void SetSprites(bool shown);
    void ChangePanel(const Ref<Panel>& otherPanel) { parentPanel = otherPanel; }
    void SetForegroundColor(Color color);
    /// Whether the icon and the frame turn grey while it is disabled.
    bool ChangeColorWhenEnabling() const { return changeColorWhenEnabling; }
    void SetChangeColorWhenEnabling(bool value) { changeColorWhenEnabling = value; }
    /// In the world.
    Vec3 Position() const { return object().position(); }
    void SetPosition(Vec3 position) { object().setPosition(position); }

    Ref<Button> uiButton;
    /// The frame, the icon and what lies behind it: each a picture, a sprite or absent.
    Ref<Picture> maskTexture, foregroundTexture, backgroundTexture;
    Ref<Sprite> maskSprite, foregroundSprite, backgroundSprite;
    /// Shown and hidden with the button.
    List<Ref<Widget>> otherWidgets;
    /// Holds the labels and marks that come and go by themselves, and hides them all with the button.
    Ref<SceneObject> marks;

protected:
    void whenDisabled() override;
    void whenDestroyed() override { Destroy(); }

    Ref<ImageWidget> Mask() const;
    Ref<ImageWidget> Foreground() const;
    Ref<ImageWidget> Background() const;

    Ref<Scene3D> m_Ctrl;
    Ref<Panel> parentPanel;

private:
    static const Type description;

    void update() override;
    bool IsSceneReady() const;

    Ref<HUDButtonComponents> EnablingCtrl;
    List<Ref<HUDButtonComponents>> ButtonComponents;
    Event<void()> onClickActions;
    bool _Enable = false, _Visable = true, changeColorWhenEnabling = false;
    bool rapidFire = false, rapidStart = false;
    float rapidFireGap = 0;
    /// The real time of the next repeat.
    double rapidFireGapTimer = -1;
};

/// The plain button: a tap sends, and it is grey while it is disabled.
class HUDFightingButton : public HUDButton {
public:
    void Initialize(const Ref<Panel>& panel) { Init(panel, true, true); }

private:
    static const Type description;
};
