#pragma once
#include "game/ui/framework/CUIWindow.h"

class NewGuideButton;

/// A window with a row of feature buttons that scrolls sideways: the children of its grid, known by their index. A
/// button's child "notopen" is its lock. It scrolls to the button that the tutorial is about to ask for.
class CUIWindowView : public CUIWindow {
public:
    void Initialize() override;

    /// Whether the button is there at all, and whether it is unlocked.
    virtual bool IsButtonActive(int /*index*/) { return true; }
    virtual bool IsButtonOpen(int /*index*/) { return true; }
    /// A tap on an unlocked button, and on a locked one.
    virtual void ButtonEvent(int /*index*/) {}
    virtual void ButtonError(int /*index*/) {}
    /// Whether a tap on it takes the tutorial a step on.
    virtual bool IsNewGuideButton(int /*index*/) { return true; }

    void SetButton(int index, SceneObject& button);
    /// Also when it is shown again: a battle or sweep that began here may have unlocked a button.
    void RefreshLocks();
    int ActiveCount_();
    /// Brings the active button at that position into view, without going past the last full page; nothing for -1.
    void SpringWindow_(int index);

    Ref<ScrollView> m_Scroll;
    Ref<GridLayout> m_Grid;
    Ref<SpringMover> m_Spring;
    /// The kind of tutorial step whose values name its buttons.
    std::string NewGuideType, NewGuideParam;

    Dictionary<int, Ref<NewGuideButton>> m_NewGuideButton;
    /// Where the row begins.
    Vec3 m_ScrollPos;
    /// For a screen that scrolls back on its next refresh.
    bool m_bResetPosition = true;

private:
    static const Type description;
};
