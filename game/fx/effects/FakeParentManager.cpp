#include "game/fx/effects/FakeParentManager.h"

#include "game/fx/effects/GameSFX.h"

DESCRIBE(FakeParentManager, ("private"), parentsMap)

Ref<FakeParentManager> FakeParentManager::Instance() {
    if (!instance) instance = SceneObject::create("FakeParentManager")->add<FakeParentManager>();
    return instance;
}

void FakeParentManager::whenDestroyed() {
    if (instance.bound() == this) instance = nullptr;
}

void FakeParentManager::Release(GameSFX& effect) {
    if (instance) instance->Remove(&effect);
}

void FakeParentManager::Add(const Ref<GameSFX>& effect, const Ref<SceneObject>& followed) {
    parentsMap.Add(effect, followed);
    if (!followed->isSwitchedOn()) effect->object().setActive(false);
}

void FakeParentManager::lateUpdate() {
    for (int i = parentsMap.Count() - 1; i >= 0; --i) {
        const GameSFX* effect = parentsMap.Keys()[i].get();
        const SceneObject* followed = parentsMap.Values()[i].get();
        if (effect && followed) effect->object().setPosition(followed->position());
        else parentsMap.RemoveAt(i);
    }
}

List<Ref<GameSFX>> FakeParentManager::FollowersOf(const Ref<SceneObject>& followed) const {
    List<Ref<GameSFX>> followers;
    for (int i = parentsMap.Count() - 1; i >= 0; --i)
        if (parentsMap.Keys()[i] && parentsMap.Values()[i] == followed) followers.add(parentsMap.Keys()[i]);
    return followers;
}

void FakeParentManager::Hide(const Ref<SceneObject>& followed) {
    for (const Ref<GameSFX>& effect : FollowersOf(followed)) effect->object().setActive(false);
}

void FakeParentManager::Show(const Ref<SceneObject>& followed) {
    for (const Ref<GameSFX>& effect : FollowersOf(followed)) {
        effect->object().setActive(true);
        effect->ContinuePlay();
    }
}

void FakeParentManager::ExChange(const Ref<SceneObject>& from, const Ref<SceneObject>& to) {
    for (int i = 0; i < parentsMap.Count(); ++i)
        if (parentsMap.ValueAt(i) == from) parentsMap.ValueAt(i) = to;
}
