#include "game/ui/framework/counters/StaterManager.h"

DESCRIBE(StaterManager, ("private"), components)

void StaterManager::RegisterComponents(const Ref<StaterComponent>& component) {
    components.add(component);
    component->SetValue(GetTypevalue_(component->StaterType()));
}

void StaterManager::SetTypeStaterValue(int type) {
    for (const Ref<StaterComponent>& component : List(components))
        if (component->CheckState(type)) component->SetValue(GetTypevalue_(type));
}
