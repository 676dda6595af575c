#include "game/ui/framework/controls/UIBackButton.h"

#include "engine/widgets/controls/Button.h"
#include "game/ui/framework/CUIManager.h"

DESCRIBE(UIBackButton, ("private"), onClick)
DESCRIBE(ExitButton)

void UIBackButton::whenStarted() {
    CUIManager& windows = TheWindows();
    windows.m_fnShowBackButton = {this, [this](bool show, int) { object().setActive(show); }};
    object().get<Button>()->onClick += {this, &UIBackButton::OnClick};
    // A window may have opened in the frame before this one.
    object().setActive(windows.LastWindow() && windows.LastWindow()->ShowBackButton);
}

void UIBackButton::OnClick() {
    CUIManager& windows = TheWindows();
    if (onClick) onClick();
    else if (windows.LastWindow()) windows.UndoLastWindow();
}
