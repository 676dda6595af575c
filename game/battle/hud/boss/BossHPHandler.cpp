#include "game/battle/hud/boss/BossHPHandler.h"

#include "game/battle/characters/actors/IController.h"
#include "game/battle/hud/boss/HUDBossHPBarSprite.h"
#include "game/battle/hud/world/HUDBuff.h"
#include "game/battle/hud/world/HUDHPBar.h"

DESCRIBE(BossHPHandler, ("private"), selectMark, hpBars, current)

namespace {

/// The large bar with its icons, or else the small one.
void ShowLargeBar(const HUDHPBar& bar, bool shown) {
    if (const Ref<HUDBossHPBarSprite>& large = bar._bossHpBarTexture) {
        large->ShowSprite(shown);
        if (large->HUDBuff) large->HUDBuff->SetVisible(shown);
    }
    if (const Ref<HUDHPBarSprite>& small = bar._hpBarTexture) {
        small->bossViewSelect = shown;
        small->ShowSprite(!shown);
    }
}

} // namespace

BossHPHandler::BossHPHandler(const Ref<SceneObject>& mark) : selectMark(mark) {
    if (selectMark) selectMark->setActive(false);
}

void BossHPHandler::Register(const Ref<HUDHPBar>& bar) {
    hpBars.add(bar);
    if (!current) SetCurrent(bar);
}

void BossHPHandler::UnRegister(const Ref<HUDHPBar>& bar) {
    hpBars.remove(bar);
    if (bar == current) RefreshTarget();
}

void BossHPHandler::ChangeCurrent(const Ref<HUDHPBar>& bar) {
    if (bar != current && hpBars.contains(bar)) ChangeCurrent_(bar);
}

// The last boss's bar stays up until its trail has run out, and then leaves by itself.
void BossHPHandler::RefreshTarget() {
    if (!hpBars.empty()) return ChangeCurrent_(hpBars.front());
    current = nullptr;
    if (!selectMark) return;
    selectMark->setParent(nullptr);
    selectMark->setActive(false);
}

void BossHPHandler::ChangeCurrent_(const Ref<HUDHPBar>& bar) {
    if (current) ShowLargeBar(*current, false);
    SetCurrent(bar);
}

void BossHPHandler::SetCurrent(const Ref<HUDHPBar>& bar) {
    current = bar;
    ShowLargeBar(*bar, true);
    if (!selectMark) return;
    // In endless battles the bar hangs on the boss's head, but the mark belongs at its feet.
    selectMark->setParent(&bar->object().getAbove<IController>()->object());
    selectMark->setLocalPose({}, Quat::fromEuler({90, 0, 0}));
    selectMark->setActive(true);
}
