/*
 * Shows a banner with the fallen boss's name and removes it once its animation has ended.
 */
#include "game/battle/hud/boss/BossFall.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/battle/characters/monster/NPCController.h"
#include "game/battle/combat/attributes/CharacterAttribute.h"
#include "game/battle/hud/HUDAccess.h"
#include "game/battle/hud/HUDGameUI.h"
#include "game/battle/hud/world/HUDHPBar.h"

DESCRIBE(BossFall)

void BossFall::Announce(NPCController& boss) {
    const Ref<HUDGameUI> hub = HUDAccess::Hub();
    const std::string name = HUDHPBar::GivenName(boss.CharAttr()->NameID(), boss.CharAttr()->MonsterID());
    // Without a HUD there is nowhere to hang the banner, and a boss without a given name gets
    // none.
    if (!hub || name.empty()) return;
    const Ref<SceneObject> banner = instantiate("UILocal/SFX/UI_BossFalls", hub->object().parent());
    if (banner) banner->getBelow<Label>()->setText(FillText("HUDBossFalls", {{"%name", name}}));
}

// The clip has to be playing by the first update, or the banner goes at once.
void BossFall::update() {
    if (!object().get<ClipPlayer>()->isPlaying()) object().destroy();
}
