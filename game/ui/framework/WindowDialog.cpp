#include "game/ui/framework/WindowDialog.h"

DESCRIBE(WindowDialog, ("private"), text, IsMessage, fnOK, fnCancel, onClose)

void WindowDialog::Close(Action action) {
    const Event<void()> closeActions = onClose;
    object().destroyNow();
    closeActions();
    action.callIfSet();
}
