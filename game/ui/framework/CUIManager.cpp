/*
 * Steps the manager's topics in a fixed order, with the back key before waiting dialogs and
 * notices.
 */
#include "game/ui/framework/CUIManager.h"

DESCRIBE(CUIManager)

void CUIManager::update() {
    UpdateConnectTimer();
    UpdateHintTimeStamps();
    UpdateBackKey();
    OpenWaitingDialogs();
    ShowWaitingNotices();
}
