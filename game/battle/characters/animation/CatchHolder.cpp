#include "game/battle/characters/animation/CatchHolder.h"

#include "game/battle/characters/animation/CharAnimation.h"
#include "game/battle/characters/monster/NPCController.h"

DESCRIBE(CatchHolder)

// A parent hears of it before its children do, so the monster is out before its routines would be ended.
void CatchHolder::whenDisabled() {
    for (const Ref<SceneObject>& child : List(object().children())) {
        const Ref<CharAnimation> caught = child->get<CharAnimation>();
        if (!caught) continue;
        child->setParent(nullptr);
        if (const Ref<NPCController> monster = caught->owner.as<NPCController>()) monster->CloseHitCaughtProcess();
    }
}
