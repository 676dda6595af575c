#include "game/ui/screens/inventory/ItemPopUp.h"

DESCRIBE(ItemPopUp, ("private"), callback)

bool ItemPopUp::OnUndo() {
    if (Connecting || Closing()) return true;
    callback.callIfSet();
    OnClose();
    return true;
}
