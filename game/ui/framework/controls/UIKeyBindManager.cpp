#include "game/ui/framework/controls/UIKeyBindManager.h"

DESCRIBE(KeyBindComponent, ("optional"), belongGroup)
DESCRIBE(UIKeyBindManager, ("private"), kbcStake)

void KeyBindComponent::Register() {
    if (const Ref<UIKeyBindManager> manager = UIKeyBindManager::Instance()) manager->RegisterComponent(*this);
}

void KeyBindComponent::whenDestroyed() {
    if (const Ref<UIKeyBindManager> manager = UIKeyBindManager::Instance()) manager->RemoveComponent(*this);
}

void UIKeyBindManager::RegisterComponent(KeyBindComponent& component) {
    kbcStake.remove(&component);
    kbcStake.add(&component);
    UpdateStakeState();
}

void UIKeyBindManager::RemoveComponent(KeyBindComponent& component) {
    kbcStake.remove(&component);
    UpdateStakeState();
}

void UIKeyBindManager::UpdateStakeState() {
    if (kbcStake.empty()) return;
    const Ref<SceneObject> liveGroup = kbcStake.back()->BelongGroup();
    for (const Ref<KeyBindComponent>& binding : List(kbcStake)) binding->Enable(binding->BelongGroup() == liveGroup);
}

void UIKeyBindManager::whenCreated() {
    if (instance_) destroy();
    else instance_ = this;
}

void UIKeyBindManager::whenDestroyed() {
    if (instance_ == this) instance_ = nullptr;
}
