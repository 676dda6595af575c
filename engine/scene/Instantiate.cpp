/*
 * Copies a tree of scene objects so that references inside it lead to the copy and references out
 * of it stay as they are. `TreeCopier` first builds all objects and components and notes each pair
 * in `twins`, then copies the fields and looks up every reference there. Field groups aren't part
 * of the shape; `twinOf` copies them when a reference first leads to one. `instantiate` then names
 * the copy and puts it under its parent.
 */
#include "engine/scene/Instantiate.h"

#include "engine/assets/Resources.h"

#include <cstring>

namespace engine {

DESCRIBE(FieldGroup)

namespace {

/// Copies one tree: first its shape, so that every reference has something to point at, then the fields.
class TreeCopier {
public:
    Ref<SceneObject> copy(SceneObject& source) {
        // The copy stays dormant while it is built, since its fields are filled only after the
        // whole shape stands.
        const Ref<SceneObject> top = SceneObject::createDormant(source.name);
        copyShape(source, *top);
        for (const auto& [original, twin] : components) copyFields(*original, *twin);
        return top;
    }

private:
    static std::uintptr_t keyOf(const Object* object) { return reinterpret_cast<std::uintptr_t>(object); }

    void copyShape(SceneObject& source, SceneObject& twin) {
        twins[keyOf(&source)] = &twin;
        twin.tag = source.tag;
        twin.setLayer(source.layer());
        twin.setActive(source.isSwitchedOn());
        twin.setLocalPose(source.localPosition(), source.localRotation(), source.localScale());
        for (const Ref<Component>& component : source.components()) {
            const Type& type = component->runtimeType();
            const Component& original = *component;
            // `typeid` gives the real class. If that class has no description of its own,
            // `runtimeType` answers for a base, and the twin would be made as that base without
            // the rest.
            if (type.info != typeid(original))
                throw Fault(concat("A component of ", source.path(), " is not described."));
            twins[keyOf(&*component)] = components.add({&*component, &*twin.add(type)}).second;
        }
        for (const Ref<SceneObject>& child : source.children())
            copyShape(*child, *SceneObject::create(child->name, &twin));
    }

    void copyFields(Object& source, Object& twin) {
        for (const Member& member : source.runtimeType().members()) {
            if (member.role == MemberRole::internal) continue;
            // A property goes through its getter and setter, so the twin's setter can do its work;
            // a plain field is copied in place.
            if (member.isProperty()) member.set(&twin, remapped(member.get(&source)));
            else if (member.isInstanceField()) copyField(*member.type, member.placeIn(&source), member.placeIn(&twin));
        }
    }

    void copyField(const ValueType& type, const void* from, void* to) {
        if (type.form == ValueType::Form::event)
            copyWiring(*static_cast<const AnyEvent*>(from), *static_cast<Event<void()>*>(to));
        else if (type.copy) type.copy(to, from);
        else if (type.read) std::memcpy(to, from, type.size);
        // Until this line the copied references still point at the originals. It visits those
        // inside lists and other containers too, as far as the type reports them.
        type.eachReference(to, [this](AnyRef& reference) { reference = twinOf(reference.bound()); });
    }

    // Handlers that code has added are left out: the copy's own code adds them again.
    void copyWiring(const AnyEvent& from, Event<void()>& to) {
        // Only handlers that name a described operation can be wired again, to the same operation
        // on the twin of their target.
        for (int i = 0; i < from.size(); ++i)
            if (from[i].operation()) to += callbackTo(*twinOf(from[i].target()).bound(), *from[i].operation());
    }

    Value remapped(const Value& value) {
        if (value.kind() == Value::Kind::object) return twinOf(value.object());
        if (value.isList())
            for (Value& item : value.list()) item = remapped(item);
        return value;
    }

    // Gives what a reference in the copy should point at. A known original yields its twin; an
    // asset, an object outside the tree or null comes back unchanged; a group is copied on the
    // spot, so that the two trees don't share it.
    AnyRef twinOf(Object* original) {
        if (Object* const* twin = twins.find(keyOf(original))) return AnyRef(*twin);
        if (!dynamic_cast<FieldGroup*>(original)) return AnyRef(original);
        const Ref<Object> group = original->runtimeType().create();
        // Noted before its fields are copied: a group that leads back to itself finds its twin
        // instead of recursing without end, and two fields that share a group share its copy.
        twins[keyOf(original)] = &*group;
        copyFields(*original, *group);
        return group;
    }

    Dictionary<std::uintptr_t, Object*> twins;
    List<std::pair<Component*, Component*>> components;
};

} // namespace

Ref<SceneObject> copyDormant(SceneObject& source) { return TreeCopier().copy(source); }

Ref<SceneObject> instantiate(const Ref<SceneObject>& source, const Ref<SceneObject>& parent) {
    if (!source) return nullptr;
    const Ref<SceneObject> copy = copyDormant(*source);
    copy->name += cloneSuffix;
    // Joining the parent comes last, so that whatever it sets off finds the name and fields in
    // place. The local pose is kept, so a copy at (1, 0, 0) stands at (1, 0, 0) relative to its
    // new parent.
    copy->setParent(parent, Keep::localPose);
    return copy;
}

Ref<SceneObject> instantiate(std::string_view templatePath, const Ref<SceneObject>& parent) {
    return instantiate(Resources::load<SceneObject>(templatePath), parent);
}

} // namespace engine
