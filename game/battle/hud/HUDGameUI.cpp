#include "game/battle/hud/HUDGameUI.h"

#include "game/battle/characters/hero/PCController.h"
#include "game/battle/hud/pages/HUDBasePage.h"

// Unfinished: all that needs the controls and the panels.
DESCRIBE(HUDGameUI, ("private"), m_base)

void HUDGameUI::OnHCButton1() {
    if (const Ref<PCController> hero = HeroForButton(0)) hero->DoAttack();
}
