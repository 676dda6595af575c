#include "game/battle/hud/boss/HUDBossBtn.h"

#include "game/battle/hud/BossViewHandler.h"
#include "game/battle/hud/controls/HUDButton.h"

DESCRIBE(HUDBossBtn, userIcon, circle, button, ("private"), owner, selectMark, viewHandler)

void HUDBossBtn::Init(const Ref<SceneObject>& mark, const Ref<BossViewHandler>& handler) {
    selectMark = mark;
    viewHandler = handler;
}

void HUDBossBtn::whenCreated() {
    button->Initialize(nullptr);
    button->AddOnClickAction({this, &HUDBossBtn::ChooseOwner});
}

void HUDBossBtn::ChooseOwner() {
    if (owner) viewHandler->ChangeTarget(owner);
    else logError("owner == null");
}
