#pragma once
#include "game/ui/framework/manager/TestSamples.h"

/// The window manager's answer to the back key and the back button.
class BackAction : public TestSamples {
public:
    /// Closes the side menu, else asks the top window to go back. Without either it offers to quit, except in the first
    /// scene, in a battle and during the tutorial.
    void UndoLastWindow();
    /// The back key's last press was for what lay in front: a window, a field, or the wait for a reply.
    bool TookBackKey() const { return m_bTookBackKey; }

    /// The tutorial clears it while it locks the screen on one button.
    bool m_bUndo = true;
    /// Set while a side menu is open.
    Action m_fnCloseMenu;

protected:
    void UpdateBackKey();

private:
    static const Type description;

    void AskToQuit();

    bool m_bTookBackKey = false;
};
