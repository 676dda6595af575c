#include "game/ui/framework/screen/UIPanelDepth.h"

#include "engine/widgets/Panel.h"

DESCRIBE(UIPanelDepth, Depth)

void UIPanelDepth::whenStarted() {
    if (const Ref<SceneObject> parent = object().parent())
        object().getOrAdd<Panel>()->setDepth(Panel::governing(*parent)->depth() + Depth);
}
