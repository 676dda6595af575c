#include "game/battle/hud/BossViewHandler.h"

#include "game/battle/characters/monster/NPCController.h"
#include "game/battle/hud/HUDAccess.h"
#include "game/battle/hud/HUDGameUI.h"
#include "game/battle/hud/boss/HUDSelectBtn.h"

DESCRIBE(BossViewHandler, ("private"), npcs, target, ChangeTargetEvent)

namespace {

void ShowNextBossButton(bool shown) {
    if (const Ref<HUDGameUI> hub = HUDAccess::Hub()) hub->HUDSelectBtn()->object().setActive(shown);
}

} // namespace

void BossViewHandler::Register(const Ref<NPCController>& npc) {
    npcs.add(npc);
    if (!target) ChangeTarget_(npc);
    if (npcs.size() > 1) ShowNextBossButton(true);
}

void BossViewHandler::UnRegister(const Ref<NPCController>& npc) {
    if (!npcs.remove(npc)) return;
    if (npc == target) RefreshTarget();
    if (npcs.size() == 1) ShowNextBossButton(false);
}

void BossViewHandler::RefreshTarget() { ChangeTarget_(npcs.empty() ? nullptr : npcs.front()); }

void BossViewHandler::ChangeTarget(const Ref<NPCController>& npc) {
    if (npc != target && npcs.contains(npc)) ChangeTarget_(npc);
}

void BossViewHandler::ChangeTarget_(const Ref<NPCController>& npc) {
    target = npc;
    RaiseEvent(npc);
}

void BossViewHandler::Next() {
    const int index = npcs.indexOf(target);
    if (npcs.size() > 1 && index >= 0) ChangeTarget_(npcs[(index + 1) % npcs.size()]);
}

bool BossViewHandler::IsTarget(const Ref<IController>& actor) const { return actor == Ref<IController>(target); }
