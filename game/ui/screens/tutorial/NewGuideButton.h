#pragma once
#include "engine/widgets/WidgetTypes.h"
#include "game/foundation/Engine.h"

class CUIHint;
class CUIWindow;
class NewGuide;

/// Marks something that a lesson can point at, under a key of three texts. While a step of `NewGuide` points at another
/// one it is locked; while it is the target it carries the finger, and a tap on it takes the lesson a step on.
///
///     NewGuideButton::AddNewGuideButton(cell, "Hero", "UIHeroList", concat(heroID));
///     + NewGuideButton m_sType=Button m_sParam=UILobby m_sValue=HeroesBtn                 (in a template)
///
/// A screen switches such a button with `EnableButton`, so that its wish outlasts a lock. One that empties the button's
/// click list registers it again afterwards.
class NewGuideButton : public Component {
public:
    /// Without `addEvent` a tap isn't enough, and the screen calls `Next` or `Skip` when the deed is done.
    static Ref<NewGuideButton> AddNewGuideButton(SceneObject& element, std::string type, std::string param,
                                                 std::string value, const Ref<Panel>& panel = nullptr,
                                                 bool addEvent = true);
    /// Marks a window's close button, for a window that may refuse to be left: its step ends only when it has closed.
    static void AddToCloseButton(CUIWindow& window, std::string param);
    /// A recycled cell registers anew under another key. The panel is the one above it unless one is given.
    void Register(std::string type, std::string param, std::string value, const Ref<Panel>& panel = nullptr);
    void Register() { Register(m_sType, m_sParam, m_sValue, m_ParentPanel); }

    // For screens

    bool IsTarget() const;
    bool IsLock() const { return m_bLock; }
    /// Takes the lesson a step on, if this is its target.
    void Next();
    /// The same when the deed was done in another way than by a tap.
    void Skip();
    void EnableButton(bool enable);
    /// The red dot that hides while it is locked; otherwise the first one below it.
    void SetHint(const Ref<CUIHint>& hint);
    /// Whether it stays on show after its step.
    void SetActive(bool active) { m_bSelfActive = active; }
    void CancelAutoEvent();

    // For the tutorial

    /// Unlocks and shows it, and gives it the finger.
    void TargetButton();
    /// Its step is over.
    void ReleaseTarget();
    void LockButton(std::string_view nextStepID);
    void UnlockButton(bool target);
    /// A finger could press it now.
    bool IsReachable() const;
    bool HasArrow() const { return m_Arrow != nullptr; }
    /// With `avg`, the target's tip goes too.
    void DestroyArrow(bool avg);
    void DestroyArrow() { DestroyArrow(true); }
    /// Whether it stays on show while locked: the lessons up to that step have introduced it.
    bool checkList(std::string_view nextStepID) const;

    std::string m_sType, m_sParam, m_sValue;
    /// It takes taps even while it is locked.
    bool m_bUnLockCollider = false;
    /// Where closed features are hidden, it hides while it is locked.
    bool m_bKRVisible = false;
    bool m_bAddEvent = true;
    /// The finger is drawn just above it.
    Ref<Panel> m_ParentPanel;
    /// Runs whenever it becomes the target, so that a list can scroll to it.
    Action m_fnOnTarget;

private:
    static const Type description;

    void whenStarted() override { Register(); }
    void whenDestroyed() override;

    /// The window that it closes, if it is a window's cross.
    Ref<CUIWindow> ClosedWindow() const;
    Action OnNext() { return {this, &NewGuideButton::Next}; }
    Action OnDestroyArrow();
    void AddClickEntries();
    void ClearNext();
    void ClearDestroyArrow();
    void ShowArrow();

    Ref<TouchArea> Collider() const;
    void SetButtonState(bool takesTaps);
    void HideHint(bool hide);
    bool HidesWhileLocked() const;
    void AllowBackKey(bool allowed) const;

    Ref<NewGuide> m_registry; ///< once it is registered
    bool m_bLock = false, m_isTargeted = false;
    bool m_bButtonEnable = true; ///< what the screen wants
    bool m_isOpen = false;       ///< it was on show when a lock hid it
    bool m_bSelfActive = true, m_passedDrags = true;
    Ref<CUIHint> m_cuiHint;
    Ref<SceneObject> m_Arrow;
};
