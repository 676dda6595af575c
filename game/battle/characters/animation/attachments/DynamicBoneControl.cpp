#include "game/battle/characters/animation/attachments/DynamicBoneControl.h"

#include "engine/animation/SpringBones.h"
#include "game/lobby/town/LobbyMain.h"

DESCRIBE(DynamicBoneControl, ToggleAll, ("private"), list)

const List<Ref<SpringBones>>& DynamicBoneControl::List() {
    if (!list) list = object().allBelow<SpringBones>();
    return *list;
}

void DynamicBoneControl::whenStarted() {
    const Ref<LobbyMain> town = LobbyMain::Instance();
    if (!town || !ToggleAll || town->IsMainPC(&object())) return;
    for (const Ref<SpringBones>& springs : List())
        if (springs) springs->destroy();
}
