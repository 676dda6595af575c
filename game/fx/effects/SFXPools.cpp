/*
 * Hands out effect copies by file name and takes them back without a call: a copy counts as idle
 * once its object is switched off. A request first looks for an idle copy, then builds one from
 * the template, and either way sets its parent and speed before playing it. Busy and idle copies
 * share one list per name, which also serves the limits, the bulk stop, the speed change and the
 * clearing. A second table, of registered users, decides when a name's copies are destroyed.
 */
#include "game/fx/effects/SFXPools.h"

#include "game/assets/ReadAssetFile.h"
#include "game/assets/ResourcesLoader.h"
#include "game/battle/characters/animation/AnimationHandler.h"
#include "game/battle/characters/controller/CharController.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/battle/session/PauseController.h"
#include "game/fx/effects/FakeParentManager.h"
#include "game/fx/effects/GameSFX.h"
#include "game/fx/effects/ParticleOptionControl.h"
#include "game/lobby/town/LobbyMain.h"

DESCRIBE(SFXPools, MaxShowSFX, ("private"), m_SFXPool, references, m_iMaxSFX, m_iObjectLimit, tSortSFX)

namespace {

/// New copies lie out of sight until they are placed.
constexpr Vec3 parkingPosition{10000, 10000, 10000};
constexpr std::string_view effectTag = "SFX";

Ref<SceneObject> templateOfEffect(std::string_view fileName, std::string_view folder) {
    // In the lobby the scene's loader is passed over and the template is read by folder and file
    // name joined, as it also is when the scene has no loader.
    const Ref<Scene3D> scene = LobbyMain::Instance() ? nullptr : Scene3D::Scene3DInstance();
    if (const Ref<ResourcesLoader> loader = scene ? scene->loader() : nullptr)
        return loader->GetSFXAsset(fileName, folder).as<SceneObject>();
    return ReadAssetFile::Load<SceneObject>(concat(folder, fileName));
}

Ref<SceneObject> effectFolder() {
    if (const Ref<ZephMainController> battle = ZephMainController::Instance()) return battle->SFXCollecter;
    const Ref<Scene3D> scene = Scene3D::Scene3DInstance();
    return scene ? scene->InactivatedObjects() : nullptr;
}

// Position and scale are read before the parent changes and written back after it, so a copy
// parked at 10000 keeps that local number; the rotation is read after the change.
void moveKeepingNumbers(SceneObject& object, const Ref<SceneObject>& parent) {
    if (object.parent() == parent) return;
    const Vec3 position = object.localPosition(), scale = object.localScale();
    object.setParent(parent);
    object.setLocalPose(position, object.localRotation(), scale);
}

bool isGoneEffect(const Ref<GameSFX>& effect) { return !effect || effect->IsDiscarded(); }

bool playsOnPlayersHero(const GameSFX& effect) {
    const Ref<CharController> character = effect.Owner() ? effect.Owner()->CharController() : nullptr;
    return character && character->eICtrlType == EICtrlType::Player;
}

} // namespace

Ref<SFXPools> SFXPools::Instance() {
    if (!_pInstance) _pInstance = SceneObject::create("SFXPool")->add<SFXPools>();
    return _pInstance;
}

void SFXPools::whenDestroyed() {
    // Cleared only while it still points here, so the end of another pool leaves the registered
    // one in place.
    if (_pInstance.bound() == this) _pInstance = nullptr;
}

Ref<GameSFX> SFXPools::GetPoolSFX(std::string_view fileName, bool bAmountControll, std::string_view folder) {
    Copies* const copies = m_SFXPool.find(fileName);
    Ref<GameSFX> effect = copies ? IdleAmong(*copies) : nullptr;
    if (!effect) {
        // IdleAmong has just dropped the destroyed copies, so this counts living ones. With limits
        // of 15 and 50, the sixteenth copy finds 15 made and is marked to be destroyed when it
        // ends, and a controlled request that finds 50 busy gets null.
        const int made = copies ? copies->size() : 0;
        if (bAmountControll && made >= m_iObjectLimit) return nullptr;
        effect = CreateGameSFX_(fileName, folder);
        if (!effect) return nullptr;
        if (made >= m_iMaxSFX) effect->m_DestoryWhenStop = true;
        m_SFXPool[fileName].add(effect);
    }

    // Outside a battle the folder is switched off, and an effect that is only placed would never show or end in it.
    const Ref<SceneObject> home = effectFolder();
    moveKeepingNumbers(effect->object(), home && home->isActive() ? home : nullptr);
    effect->SetPlaySpeed(LobbyMain::Instance() ? 1 : PauseController::Instance()->TimeFlowSpeed());
    effect->Play();
    return effect;
}

// A copy that was hidden together with the character that it follows is switched off too, but still in use.
Ref<GameSFX> SFXPools::IdleAmong(Copies& copies) {
    for (int i = 0; i < copies.size(); ++i) {
        // The next copy slides into the freed place, so the index steps back to look at it too.
        if (isGoneEffect(copies[i])) copies.removeAt(i--);
        else if (!copies[i]->object().isSwitchedOn() && !FakeParentManager::Holds(*copies[i])) return copies[i];
    }
    return nullptr;
}

Ref<GameSFX> SFXPools::CreateGameSFX_(std::string_view fileName, std::string_view folder) {
    const Ref<SceneObject> copy = instantiate(templateOfEffect(fileName, folder));
    if (!copy) return nullptr;
    copy->name = fileName;
    copy->setLocalPose(parkingPosition, {}, copy->localScale());
    // This test must come before GameSFX is added below, since afterwards a template without one
    // of its own couldn't be told apart.
    if (!copy->get<GameSFX>()) copy->visitTree([](SceneObject& part) { part.tag = effectTag; });

    const Ref<GameSFX> effect = copy->getOrAdd<GameSFX>();
    effect->Init();
    if (LobbyMain::Instance()) ParticleOptionControl::Control(effect->GetParticles());
    return effect;
}

void SFXPools::StopOldForNew(std::string_view fileName, int count) {
    const Copies* const copies = m_SFXPool.find(fileName);
    if (count < 1 || !copies) return;
    for (const Ref<GameSFX>& effect : *copies) {
        if (!effect || !effect->object().isSwitchedOn()) continue;
        int place = tSortSFX.size();
        while (place > 0 && tSortSFX[place - 1]->LifeTime() > effect->LifeTime()) --place;
        tSortSFX.insert(place, effect);
    }
    // The list ascends by LifeTime. With a count of 8 and ten copies showing, places 7 to 9 are
    // stopped and seven go on, which leaves room for the new one.
    for (int i = count - 1; i < tSortSFX.size(); ++i) tSortSFX[i]->Stop();
    tSortSFX.clear();
}

void SFXPools::AllocatePoolSFX(std::string_view fileName, int count, std::string_view folder) {
    for (int i = 0; i < count; ++i) {
        const Ref<GameSFX> effect = CreateGameSFX_(fileName, folder);
        if (!effect) return;
        // IdleAmong finds it by this switch; left on, it would count as busy.
        effect->object().setActive(false);
        ParentToFolder(*effect);
        m_SFXPool[fileName].add(effect);
    }
}

void SFXPools::Clear() {
    Copies leaving;
    for (const std::string& name : m_SFXPool.keys()) {
        Copies staying;
        for (const Ref<GameSFX>& effect : m_SFXPool[name])
            if (effect) (playsOnPlayersHero(*effect) ? staying : leaving).add(effect);
        if (staying.empty()) m_SFXPool.erase(name);
        else m_SFXPool[name] = std::move(staying);
    }
    // Discarded only after the pool has its final lists, so none of these can be handed out again.
    for (const Ref<GameSFX>& effect : leaving) effect->Discard();
}

void SFXPools::ChangeSFXSpeed(float speed) {
    for (const auto& [name, copies] : m_SFXPool)
        for (const Ref<GameSFX>& effect : copies)
            if (effect) effect->SetPlaySpeed(speed);
}

void SFXPools::ParentToFolder(GameSFX& effect) { moveKeepingNumbers(effect.object(), effectFolder()); }

void SFXPools::AddReferences(std::string_view fileName, const Ref<SceneObject>& user) {
    // A user is listed once however often it registers, so one removal is enough.
    if (!references[fileName].contains(user)) references[fileName].add(user);
}

// Walks only names that have been registered at some time; copies of other names stay in the pool.
void SFXPools::RemoveReferences(const Ref<SceneObject>& user) {
    for (auto& [name, users] : references) {
        users.remove(user);
        if (!users.empty() || !m_SFXPool.contains(name)) continue;
        const Copies unused = std::move(m_SFXPool[name]);
        m_SFXPool.erase(name);
        for (const Ref<GameSFX>& effect : unused)
            if (effect) effect->Discard();
    }
}
