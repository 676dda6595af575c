#include "game/ui/framework/InputDialog.h"

DESCRIBE(InputDialog, ("private"), text, fnOK, characterLimit, closesOnOK)

void InputDialog::PressOK() {
    if (closesOnOK) OnClose();
    fnOK.callIfSet();
}
