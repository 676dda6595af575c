#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/battle/hud/controls/DPad.h"

class HUDFightingButton;
class HUDGameUI;
class HUDPadRapidFire;
class IHUDControllerActor;
class WorldToScreenPoint;
namespace engine {
class Renderer;
}

/// The buttons under the player's right thumb, and the keys and controller buttons that stand in for them.
///
/// All input of a battle takes one road. A finger presses a `HUDButton`; a key or a controller's button is polled in
/// `mUpdate` and presses the same button. The button decides whether it may act (cooldown, mana, a locked HUD), and
/// then calls the hub, which commands the hero. Walking takes the other road, through `TouchJoystickAdapter`.
///
///     HUDPadRapidFire    attack, three skills, dodge          HUDLevelOption   pause, automatic play and its speed
///     DPad, GameInput    which key does what                  ButtonManager    all buttons by kind, for the lessons
///
/// The keyboard always works. A controller has a usual layout until the player gives it another with `ResetDPad`.
class HUDGamepadButton : public Component {
public:
    void Init();
    /// Called by the hub in every frame.
    void mUpdate();
    /// Lets go of every button and of the stick. The attack and the stick go on by themselves if they are still held.
    void ResetAllRapidButton();
    /// Shows the skills of the hero that the player now steers.
    void ResetGamePadIcon();

    // Showing and hiding

    void ToggleButton(bool yes);
    void ToggleButtonVisable(bool yes);
    void SetPanelEnable(bool yes);
    void SetGamePadAlpha(float alpha);
    Ref<engine::Panel> GetPanel() const { return Panel; }

    // The buttons that hang over a chest and over an elevator

    void ToggleKeyDialogButton(bool yes);
    /// True when the hero has begun to open the selected chest.
    bool AttackOpenChest();
    void ToggleCutsceneButton(bool yes, const Callback<bool()>& action, Vec3 conveyPosition);
    bool OnCutsceneBtn();

    // The controller's layout

    static Ref<DPad> DPadInstance() { return m_pad; }
    /// By the player's layout when that is in use, else by the usual one; none while a new one is being asked for.
    static Key ControllerButtonOf(DPad::PadButtonType action);
    /// Empty unless the player's layout is in use.
    static std::string_view PauseButtonName();
    /// Loads the saved layout, or asks for one.
    void InitDPad();
    /// Asks the player for a button for each action in turn.
    void ResetDPad();
    /// The action that is being asked for.
    std::optional<DPad::PadButtonType> AskedAction() const { return askedAction; }

    /// Whether the pause key was let go in this frame. Only the first to ask hears so: one press must not both close a
    /// dialog and open or close the next.
    static bool TakePauseRelease();

    /// It outlives this component.
    IHUDControllerActor* _HUDControllerActor = nullptr;
    /// Attack, the three skills, dodge.
    List<Ref<HUDPadRapidFire>> _pButtonsRapidFire;

    Ref<engine::Panel> Panel;
    Ref<Button> _pMusoBtn, _pSkillBtn, _pSkill2Btn, _pSkill3Btn, _pDodgeBtn;
    Ref<HUDFightingButton> OpenChestBtn, CutsceneBtn;
    /// The hub can store an action here, though the key button opens the selected chest by itself.
    Callback<bool()> OnOpenChest;
    Ref<WorldToScreenPoint> cutsceneBtnPosCtrl;
    /// Ends a run of repeated battles.
    Ref<Button> _autoRepeatBtn;
    Ref<Label> _stopRepeatLabel;
    /// Effects that fade with the buttons.
    List<Ref<Renderer>> particles;
    Callback<bool()> OnCutsceneObjectTouched;

private:
    static const Type description;

    void whenPaused(bool) override { ResetAllRapidButton(); }
    void whenDestroyed() override;

    void InitPadButtons();
    void InitHangingButtons(const Ref<HUDGameUI>& hub);
    void InitStopRepeatButton();
    void NoteParticleAlphas();
    void FadeParticles(float share);

    void PollKeys();
    bool IsGiven(DPad::PadButtonType command);
    void NoteHammeredKeys();
    void FollowHeldAttack();
    void FollowSelectedChest();
    /// From the HUD's space to that of this object, which is scaled for the device.
    Vec3 ToOwnSpace(Vec3 hudPosition) const;

    static bool IsPauseReleased();
    Routine SetDPad();
    bool InputCheck(DPad::PadButtonType type);

    static inline Ref<DPad> m_pad;
    static inline bool m_padInitialized = false, m_padInitializing = false;
    static inline std::int64_t pauseTakenFrame = -1;
    std::optional<DPad::PadButtonType> askedAction;
    bool isAttackHeld = false;
    std::array<bool, DPad::ActionCount> begunCommands{};
    List<float> arrowMaxEffectAlphas;
};
