#include "game/ui/screens/pvp/formation/UIFormationGroupUP.h"

#include "engine/widgets/Widgets.h"
#include "game/ui/framework/routing/ScreenLinks.h"
#include "game/ui/screens/pvp/formation/FormationLooks.h"

DESCRIBE(UIFormationGroupUP, Badge, GroupName)

namespace {

const ScreenPlug groupUpPlug(ScreenLinks::FormationGroupUp,
                             [](SceneObject& window, int group) { window.get<UIFormationGroupUP>()->Init(group); });

} // namespace

void UIFormationGroupUP::Init(int group) {
    Badge->setSprite(FormationLooks::GroupBadge(group));
    GroupName->setText(FormationLooks::GroupName(group));
}
