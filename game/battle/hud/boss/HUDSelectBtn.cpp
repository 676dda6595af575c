#include "game/battle/hud/boss/HUDSelectBtn.h"

#include "game/battle/flow/ZephMainController.h"
#include "game/battle/hud/BossViewHandler.h"
#include "game/battle/hud/boss/BossHPHandler.h"
#include "game/battle/hud/boss/HUDBossHPBarSprite.h"
#include "game/battle/hud/controls/HUDButton.h"
#include "game/battle/hud/world/HUDHPBar.h"

DESCRIBE(HUDSelectBtn, button, ("private"), viewHandler)

void HUDSelectBtn::whenCreated() {
    button->Initialize(nullptr);
    button->AddOnClickAction({this, [this] { viewHandler->Next(); }});
    const Ref<ZephMainController> battle = ZephMainController::Instance();
    const Ref<HUDHPBar> bar = battle ? battle->BossHPHandler()->current : nullptr;
    if (bar && bar->isBoss()) bar->_bossHpBarTexture->SetSelectBtnPosition(*this);
}
