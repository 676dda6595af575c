/*
 * Keeps the tree of scene objects consistent while handlers run in the midst of its changes. A
 * change of parent, switch or life first settles the links and the `active` flags, gathers the
 * components concerned on a shared stack, and only then calls them. Poses are lazy: a setter marks
 * the object and those below it, and `localToWorld` computes a matrix when it is next asked for.
 * `siblings` picks the list an object belongs in, its parent's or one of the two in `Stage`, from
 * `parentObject` and `dormant`.
 */
#include "engine/scene/SceneObject.h"

#include "engine/scene/Stage.h"

namespace engine {

DESCRIBE(SceneObject, name, tag, ("layer", &Self::layer, &Self::setLayer),
         ("active", &Self::isSwitchedOn, &Self::setActive),
         ("localPosition", &Self::localPosition, &Self::setLocalPosition),
         ("localEuler", &Self::localEuler, &Self::setLocalEuler),
         ("localScale", &Self::localScale, &Self::setLocalScale), ("position", &Self::position, &Self::setPosition),
         instanceId, path, parent, children, components, find)

namespace {

// Objects and components draw from the same counter, so an object and a component don't share an
// id; the first is 1.
int lastInstanceId = 0;

/// The components that a change of the tree concerns. Their handlers may change the tree again, so they are gathered
/// first; all changes share one stack, which makes switching an object free of allocations.
List<Ref<Component>> concernedComponents;

} // namespace

SceneObject::SceneObject(std::string name) : name(std::move(name)), id(++lastInstanceId) {}

Ref<SceneObject> SceneObject::create(std::string name, const Ref<SceneObject>& parent) {
    const auto object = make<SceneObject>(std::move(name));
    object->parentObject = parent.get();
    object->layerIndex = parent ? parent->layerIndex : 0;
    // Written directly, because a new object has no components to tell.
    object->active = !parent || parent->active;
    object->siblings().add(object);
    return object;
}

Ref<SceneObject> SceneObject::createDormant(std::string name) {
    const auto object = make<SceneObject>(std::move(name));
    object->dormant = true;
    object->siblings().add(object);
    return object;
}

void SceneObject::releaseChildrenIntoScene() {
    const int first = concernedComponents.size();
    for (const Ref<SceneObject>& child : std::exchange(childList, {})) {
        child->parentObject = nullptr;
        Stage::roots.add(child)->markMoved();
        child->spreadActivity();
    }
    tellComponentsFrom(first);
    destroyNow();
}

std::string SceneObject::path() const { return parentObject ? concat(parentObject->path(), "/", name) : name; }

void SceneObject::setLayerOfTree(int layer) {
    visitTree([layer](SceneObject& object) { object.setLayer(layer); });
}

void SceneObject::setActive(bool on) {
    switchedOn = on;
    matchActivity();
}

void SceneObject::matchActivity() {
    const int first = concernedComponents.size();
    spreadActivity();
    tellComponentsFrom(first);
}

// Works in two passes, so the creation handlers of this batch come before any of its components
// begins to run. A handler may start a nested batch, which lies above `end` and is cut off again
// before it returns; that may move the list's storage, hence the indexes. Activity is read afresh,
// since an earlier handler may have changed it.
void SceneObject::tellComponentsFrom(int first) {
    const int end = concernedComponents.size();
    for (int i = first; i < end; ++i) concernedComponents[i]->createIfActive();
    for (int i = first; i < end; ++i) {
        Component& component = *concernedComponents[i];
        if (!component.object().active) component.stopRoutines();
        component.matchRunningState();
    }
    concernedComponents.resize(first);
}

// Goes down only where the activity changes: if a parent is switched on and its child is off
// itself, the child stays inactive and nothing below it is visited. The own flag is written before
// the children are, because they read it through `parentObject`.
void SceneObject::spreadActivity() {
    const bool shouldBeActive = switchedOn && !dying && (parentObject ? parentObject->active : !dormant);
    if (active == shouldBeActive) return;
    active = shouldBeActive;
    concernedComponents.append(componentList);
    for (const Ref<SceneObject>& child : childList) child->spreadActivity();
}

Ref<SceneObject> SceneObject::root() const noexcept {
    return parentObject ? parentObject->root() : const_cast<SceneObject*>(this);
}

List<Ref<SceneObject>>& SceneObject::siblings() const {
    return parentObject ? parentObject->childList : dormant ? Stage::dormantRoots : Stage::roots;
}

void SceneObject::setParent(const Ref<SceneObject>& parent, Keep keep) {
    // A dormant top has no parent either, so `setParent(nullptr)` must get past this test for it:
    // that is how it enters the scene.
    if (dying || (parent.get() == parentObject && !dormant)) return;
    if (parent && parent->isWithin(*this)) return logError(path(), " can't become a child of ", parent->path(), ".");
    const Ref<SceneObject> self = this;
    const Vec3 oldPosition = position(), oldScale = worldScale();
    const Quat oldRotation = rotation();

    // `siblings` answers by the current links: it gives the old list here, and the new one once
    // both fields are set.
    siblings().remove(self);
    parentObject = parent.get();
    dormant = false;
    siblings().add(self);
    markMoved();
    if (keep == Keep::worldPose) {
        const Vec3 outer = parentObject ? parentObject->worldScale() : Vec3::one;
        // World scale 6 under a parent scaled 2 becomes local scale 3. On an axis where the
        // parent's scale is 0 no local value can restore it, so the world value is taken as it is.
        const auto inner = [](float world, float by) { return by == 0 ? world : world / by; };
        setLocalScale({inner(oldScale.x, outer.x), inner(oldScale.y, outer.y), inner(oldScale.z, outer.z)});
        setPosition(oldPosition);
        setRotation(oldRotation);
    }
    tellOfNewPlace();
}

void SceneObject::tellOfNewPlace() {
    const int first = concernedComponents.size();
    // Gathered before the activity is matched, so an object that only becomes active through the
    // move gets no `whenReparented`. The batch of `matchActivity` lies above these entries and
    // leaves them in place.
    if (active) collectBelow(concernedComponents);
    const int end = concernedComponents.size();
    matchActivity();
    for (int i = first; i < end; ++i) {
        Component& component = *concernedComponents[i];
        if (component.running_) component.handle("whenReparented", [&] { component.whenReparented(); });
    }
    concernedComponents.resize(first);
}

bool SceneObject::isWithin(const SceneObject& ancestor) const noexcept {
    return this == &ancestor || (parentObject && parentObject->isWithin(ancestor));
}

int SceneObject::siblingIndex() const { return siblings().indexOf(this); }

void SceneObject::setSiblingIndex(int index) {
    if (dying) return;
    List<Ref<SceneObject>>& all = siblings();
    // The object is in the list itself, so the upper bound is at least 0. In A B C D, moving A to
    // 2 inserts it into the remaining B C D, which gives B C A D.
    const int from = siblingIndex(), to = std::clamp(index, 0, all.size() - 1);
    if (from == to) return;
    all.insert(to, all.removeAt(from));
    tellOfNewPlace();
}

// Tries each child with a matching name until the rest of the path succeeds: with two children
// called Row, of which only the second has a 0, `Row/0` is still found.
Ref<SceneObject> SceneObject::find(std::string_view path) const {
    const std::size_t slash = path.find('/');
    for (const Ref<SceneObject>& child : childList) {
        if (child->name != path.substr(0, slash)) continue;
        if (Ref<SceneObject> found = slash == path.npos ? child : child->find(path.substr(slash + 1))) return found;
    }
    return nullptr;
}

Ref<SceneObject> SceneObject::findDescendant(std::string_view name) const {
    List<Ref<SceneObject>> queue = childList;
    for (int i = 0; i < queue.size(); ++i) {
        if (queue[i]->name == name) return queue[i];
        queue.append(queue[i]->childList);
    }
    return nullptr;
}

Ref<Component> SceneObject::add(const Type& type) {
    if (!type.is(typeOf<Component>())) throw Fault(concat(type.name, " is not a component."));
    const Ref<Component> component = type.create().as<Component>();
    attach(component);
    return component;
}

void SceneObject::attach(const Ref<Component>& component) {
    if (dying) throw Fault(concat("A ", component->runtimeType().name, " can't be added to the destroyed ", name, "."));
    component->object_ = this;
    component->instanceId_ = ++lastInstanceId;
    componentList.add(component);
    component->createIfActive();
    component->matchRunningState();
}

Ref<Component> SceneObject::get(const Type& type) const {
    for (const Ref<Component>& component : componentList)
        if (component->runtimeType().is(type)) return component;
    return nullptr;
}

bool SceneObject::send(std::string_view operation, const ValueList& arguments) {
    const Ref<SceneObject> self = this;
    const int first = concernedComponents.size(), end = first + componentList.size();
    // The stack holds a copy of the list, so components added by a handler aren't called. Activity
    // is checked again for each one, because a handler before it may have switched the object off.
    concernedComponents.append(componentList);
    bool received = false;
    for (int i = first; i < end; ++i) {
        Component& component = *concernedComponents[i];
        const Member* found = component.runtimeType().operation(operation, arguments);
        if (!found) continue;
        // The sender may be the creation handler of a component before this one.
        component.createIfActive();
        if (!active || component.dying_) continue;
        component.handle(found->name, [&] { found->call(&component, arguments); });
        received = true;
    }
    concernedComponents.resize(first);
    return received;
}

void SceneObject::setLocalPose(Vec3 position, Quat rotation, Vec3 newScale) noexcept {
    if (offset == position && turn == rotation && scale == newScale) return;
    offset = position;
    turn = rotation;
    scale = newScale;
    markMoved();
}

// Below a moved object everything is marked already.
void SceneObject::markMoved() noexcept {
    // Stopping here relies on `localToWorld` clearing the ancestors' marks before an object's own,
    // so a marked object has no unmarked one below it.
    if (std::exchange(moved, true)) return;
    for (const Ref<SceneObject>& child : childList) child->markMoved();
}

const Mat4& SceneObject::localToWorld() const noexcept {
    if (moved) {
        const Mat4 local = Mat4::placing(offset, turn, scale);
        worldMatrix = parentObject ? parentObject->localToWorld() * local : local;
        moved = false;
        // Counts recomputations, not moves: three moves between two readings raise it by one.
        ++version;
    }
    return worldMatrix;
}

std::uint32_t SceneObject::poseVersion() const noexcept {
    localToWorld();
    return version;
}

void SceneObject::setPosition(Vec3 position) noexcept {
    setLocalPosition(parentObject ? parentObject->toLocal(position) : position);
}

void SceneObject::setRotation(Quat rotation) noexcept {
    rotation = rotation.normalized();
    setLocalRotation(parentObject ? parentObject->rotation().inverse() * rotation : rotation);
}

void SceneObject::lookAt(Vec3 point, Vec3 worldUp) noexcept {
    if (point != position()) setRotation(Quat::lookingAlong(point - position(), worldUp));
}

void SceneObject::destroy(float delaySeconds) { Stage::doom(this, delaySeconds); }

// Parents go first, so that their handlers still find their children whole.
void SceneObject::destroyNow() {
    if (std::exchange(dying, true)) return;
    const Ref<SceneObject> self = this;
    // With `dying` set the whole tree below turns inactive, and its components are told so before
    // this call destroys the first of them.
    matchActivity();
    for (const Ref<Component>& component : List(componentList)) component->destroyNow();
    // A child stays in the list while its own destruction, further up the stack, is under way.
    while (!childList.empty()) {
        const Ref<SceneObject> child = childList.front();
        child->destroyNow();
        // Normally the child has taken itself out. If one of its handlers is what destroyed this
        // object, the call above returned at once, and without the removal here the loop would
        // never end.
        if (childList.remove(child)) child->parentObject = nullptr;
    }
    markDestroyed();
    siblings().remove(self);
    parentObject = nullptr;
}

void SceneObject::destroyChildren() {
    for (const Ref<SceneObject>& child : List(childList)) {
        // Switched off first, the child tells its components while still under this parent, and it
        // neither wakes nor gets `whenReparented` when it moves to the top.
        child->setActive(false);
        child->setParent(nullptr, Keep::localPose);
        child->destroy();
    }
}

} // namespace engine
