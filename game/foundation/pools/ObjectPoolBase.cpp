#include "game/foundation/pools/ObjectPoolBase.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/SwingJoint.h"
#include "engine/render/Renderer.h"
#include "engine/widgets/Panel.h"
#include "game/battle/flow/ZephMainController.h"
#include "game/battle/hud/HUDGameUI.h"
#include "game/foundation/logging/DebugFight.h"
#include "game/foundation/scene/GameObjectExtensions.h"
#include "game/fx/effects/GameSFX.h"

DESCRIBE(PoolUnit, sourceName, ("optional"), Blob, ("private"), isPooled, poolPlace)
DESCRIBE(ObjectPoolBase, AutoActive, NumToAllocate, MaxPoolLimit, ("optional"), ParentFolder, ("private"), sources,
         objects)

namespace {

/// Whether it acts by itself, unlike the things that are only drawn or moved by physics.
bool IsBehaviour(const Ref<Component>& component) {
    return !component.as<Renderer>() && !component.as<Panel>() && !component.as<Collider>() &&
           !component.as<RigidBody>() && !component.as<SwingJoint>();
}

// Handlers run inside the pool's walks and may change the tree, so those go by index.
void SwitchPooledObject(SceneObject& object, bool active) {
    if (!object.get<ClipPlayer>()) return GameObjectExtensions::SetActiveSafe(object, active);
    for (int i = 0; i < object.components().size(); ++i) {
        const Ref<Component> component = object.components()[i];
        if (const Ref<ClipPlayer> player = component.as<ClipPlayer>(); player && !active) player->stop();
        if (IsBehaviour(component)) component->setEnabled(active);
    }
}

} // namespace

int ObjectPoolBase::GetPoolCount(std::string_view name) const {
    const auto* queue = objects.find(name);
    return queue ? queue->Count() : 0;
}

bool ObjectPoolBase::NeedsCopies(std::string_view name) const {
    return !objects.contains(name) || (GetPoolCount(name) == 0 && NumToAllocate > 0);
}

void ObjectPoolBase::Remove(std::string_view name) {
    if (!IsContainsSource(name) || GetPoolCount(name) == 0) return;
    if (const Ref<PoolUnit> unit = Take(name, Form::inWorld)) Discard(*unit);
}

void ObjectPoolBase::ReleaseSources(std::string_view key) {
    if (const Ref<PoolUnit> source = sources.valueOr(key)) Discard(*source);
    sources.erase(key);
}

void ObjectPoolBase::ReleaseObjects(std::string_view key) {
    while (GetPoolCount(key) > 0) Discard(*objects[key].Dequeue());
    objects.erase(key);
}

void ObjectPoolBase::Release(std::string_view key) {
    ReleaseSources(key);
    ReleaseObjects(key);
}

void ObjectPoolBase::ClearAll() {
    for (const std::string& key : sources.keys()) ReleaseSources(key);
    for (const std::string& key : objects.keys()) ReleaseObjects(key);
    if (!ParentFolder) return;
    for (const Ref<SceneObject>& child : ParentFolder->children()) {
        if (const Ref<PoolUnit> unit = child->get<PoolUnit>()) Discard(*unit);
        else child->destroy();
    }
}

bool ObjectPoolBase::SetTransformActiveRecursively2D(SceneObject& trans, bool active) {
    GameObjectExtensions::SetActiveSafe(trans, active);
    for (int i = 0; i < trans.children().size(); ++i)
        SetTransformActiveRecursively2D(*Ref(trans.children()[i]), active);
    return true;
}

void ObjectPoolBase::whenCreated() {
    if (const Ref<ZephMainController> battle = ZephMainController::Instance()) ParentFolder = battle->PoolCollecter;
}

void ObjectPoolBase::Register(std::string_view key, PoolUnit& source, Form form) {
    if (!sources.tryAdd(key, &source)) throw Fault(concat("The pool has a source \"", key, "\" already."));
    source.sourceName = key;
    if (form == Form::onHud) SetTransformActiveRecursively2D(source.object(), true);
    else SwitchTree(source.object(), false, source, ShadowRule());
    Park(source.object(), {});
}

Ref<PoolUnit> ObjectPoolBase::Clone(std::string_view key) {
    const Ref<PoolUnit> source = sources.valueOr(key);
    if (!source) return nullptr;
    const Ref<SceneObject> copy = copyDormant(source->object());
    const Ref<PoolUnit> unit = copy->get(source->runtimeType()).as<PoolUnit>();
    copy->name = unit->sourceName = key;
    Park(*copy, {});
    return unit;
}

void ObjectPoolBase::Allocate(std::string_view name, int number, Form form) {
    if (!sources.valueOr(name))
        return DebugFight::LogError("Allocate_Drop Error: Trying to allocat :", name,
                                    " but is not contains in source.");
    objects[name];
    for (int made = 0; made < number && GetPoolCount(name) < MaxPoolLimit; ++made) HandIn(*Clone(name), name, form);
}

void ObjectPoolBase::AllocateCopiesOf(SceneObject& original, int number, const Type& unitType) {
    const std::string& name = original.name;
    objects[name];
    for (int made = 0; made < number && GetPoolCount(name) < MaxPoolLimit; ++made) {
        const Ref<PoolUnit> unit = instantiate(&original, ParentFolder)->add(unitType).as<PoolUnit>();
        unit->sourceName = name;
        HandIn(*unit, name, Form::onHud);
    }
}

void ObjectPoolBase::HandIn(PoolUnit& unit, std::string_view name, Form form) {
    using enum PoolUnit::PoolPlace;
    if (unit.isDestroyed() || unit.poolPlace != outside) return;
    const bool hasRoom = objects[name].Count() < MaxPoolLimit;
    // Settled before any handler runs, since one may hand the object in again.
    unit.poolPlace = hasRoom ? queued : discarded;
    guarded("OnPool", [&unit] { unit.OnPool(); });
    unit.isPooled = true;
    if (!hasRoom) return Discard(unit);

    if (IsTracing()) DebugFight::Log("Add Pool (", GetPoolCount(name) + 1, "): ", name);
    if (form == Form::inWorld) {
        DestroyActiveEffects();
        Switch(unit, false);
    }
    Park(unit.object(), form == Form::onHud ? HUDGameUI::OutScreenPos : Vec3());
    if (unit.isDestroyed()) return;
    objects[name].Enqueue(&unit);
}

Ref<PoolUnit> ObjectPoolBase::Take(std::string_view name, Form form) {
    if (NeedsCopies(name)) {
        Allocate(name, NumToAllocate, form);
        if (IsTracing()) DebugFight::Log("Pool Allocate (", name, ") : ", NumToAllocate);
    }
    if (IsTracing()) DebugFight::Log("Get Pool (", GetPoolCount(name) - 1, "): ", name);
    if (GetPoolCount(name) == 0) return nullptr;

    const Ref<PoolUnit> unit = objects[name].Dequeue();
    // Somebody else has destroyed it while it waited.
    if (!unit) return Take(name, form);
    if (form == Form::onHud) SetTransformActiveRecursively2D(unit->object(), true);
    else Switch(*unit, true);
    unit->poolPlace = PoolUnit::PoolPlace::outside;
    unit->isPooled = false;
    return unit;
}

Ref<PoolUnit> ObjectPoolBase::TakeOver(std::string_view name, const Type& unitType) {
    if (!ParentFolder) return nullptr;
    for (const Ref<SceneObject>& child : ParentFolder->children()) {
        const Ref<PoolUnit> unit = child->get(unitType).as<PoolUnit>();
        if (!unit || unit->poolPlace != PoolUnit::PoolPlace::outside || sources.valueOr(unit->sourceName) == unit)
            continue;
        HandIn(*unit, name, Form::onHud);
        return GetPoolCount(name) > 0 ? Take(name, Form::onHud) : nullptr;
    }
    return nullptr;
}

void ObjectPoolBase::SwitchTree(SceneObject& top, bool active, PoolUnit& unit, Shadow shadow) {
    SwitchPooledObject(top, active);
    for (int i = top.children().size() - 1; i >= 0; --i) {
        if (!top.children().hasIndex(i)) continue;
        const Ref<SceneObject> child = top.children()[i];
        if (shadow == Shadow::findByName && !unit.Blob && child->name == "Blob") unit.Blob = child;
        if (unit.Blob && unit.Blob != child) child->setLocalScale(Vec3::one);
        SwitchTree(*child, active, unit, shadow);
    }
}

void ObjectPoolBase::Switch(PoolUnit& unit, bool active) const {
    if (AutoActive) unit.object().setActive(active);
    else SwitchTree(unit.object(), active, unit, ShadowRule());
}

void ObjectPoolBase::Park(SceneObject& parked, Vec3 position) const {
    parked.setLocalPose(position, {}, parked.localScale());
    parked.setParent(ParentFolder, Keep::localPose);
}

void ObjectPoolBase::DestroyActiveEffects() {
    for (const Ref<GameSFX>& effect : object().allBelow<GameSFX>()) effect->object().destroyNow();
}

void ObjectPoolBase::Discard(PoolUnit& unit) {
    unit.poolPlace = PoolUnit::PoolPlace::discarded;
    unit.object().destroy();
}
