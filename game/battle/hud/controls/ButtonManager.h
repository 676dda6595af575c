#pragma once
#include "game/foundation/Engine.h"

class HUDButton;
class ZephMainController;

enum class EButton {
    None,
    CharBtn1,
    CharBtn2,
    CharBtn3,
    AttackBtn,
    DodgeBtn,
    SkillBtn1,
    SkillBtn2,
    SkillBtn3,
    PauseBtn,
    AutoBtn,
    KeyBtn,
    CutsceneBtn,
    SkillBtn123,
    CharBtn123,
    Count
};

/// Where the guiding finger points, in quarter turns.
enum class EDirection { Down, Left, Up, Right };

/// The HUD's buttons by kind, and the one finger that points at them. A lesson goes:
///
///     buttons.ShowBtnArrow(kind, EDirection::Down);
///     buttons.EnableAllButton(false);
///     buttons.EnableButton(kind, true);        // and waits for the action that it gave to `AddAction`
///
/// A kind that has no button in this battle is passed over.
class ButtonManager : public Object {
public:
    /// Who has the finger. A lower one can neither take it nor hide it.
    enum class EArrowPriority { None, KeyBtn, CutsceneBtn, CommonBtn, Joystick, DOdbject, Force };
    static constexpr int DefaultCharacterBtnCount = 3;

    explicit ButtonManager(const Ref<ZephMainController>& battle);
    ~ButtonManager() override;

    Ref<HUDButton> GetButton(EButton kind) const;
    /// Runs at every press of any button.
    void AddAction(const Action& onButtonClick);
    /// Enabling also shows it. Disabling leaves it in sight, except for the skills as a group.
    void EnableButton(EButton kind, bool value);
    void EnableAllButton(bool value);
    /// In a lesson, monsters and pick-ups wait while this is false.
    bool IsEnableAllButton() const { return areAllEnabled; }
    /// Only for the attack and the first two skills.
    void EnableButtonRapidFire(EButton kind, bool value);
    /// Ends the cooldown of a skill or of a portrait.
    void RefreshCD(EButton kind);

    // The finger

    Ref<SceneObject> BtnArrow();
    void ShowBtnArrow(EButton kind, EDirection direction);
    /// Above the first breakable object of that id.
    void ShowDOdbjectArrow(int monsterID);
    void ShowJoystickBtnArrow();
    void HideBtnArrow(EArrowPriority priority);
    /// Keeps it on the buttons that move.
    void UpdateArrowPosition();

private:
    void EnablePortraits(bool value);
    /// False when somebody more important has it.
    bool TakeArrow(EArrowPriority priority);

    Ref<ZephMainController> mainCtrl;
    std::array<Ref<HUDButton>, static_cast<int>(EButton::Count)> buttons;
    Ref<SceneObject> _BtnArrow;
    EArrowPriority currentEArrowPriority = EArrowPriority::None;
    bool areAllEnabled = true;
};
