/*
 * Turns written values into what a field of a given type can hold. `set` looks up the field and
 * sends the value through `resolve`, which takes lists and dictionaries apart and hands references
 * to `resolveReference`; events get their handlers from `findHandler` instead. References into the
 * tree end in `partOf`, which picks the object, one of its components or a new group. A group is
 * filled by a second binder whose home is the object found, so binding can nest.
 */
#include "engine/scene/FieldBinder.h"

#include "engine/assets/Resources.h"
#include "engine/scene/Instantiate.h"

namespace engine {

namespace {

using Form = ValueType::Form;

// A single value counts as a list of one, so a template may leave out the brackets.
ValueList itemsOf(const Value& written) { return written.isList() ? written.list() : ValueList{written}; }

bool livesInTree(const Type& type) {
    return type.is(typeOf<SceneObject>()) || type.is(typeOf<Component>()) || type.is(typeOf<FieldGroup>());
}

/// The object itself, then its descendants, the nearest first.
List<Ref<SceneObject>> outwardFrom(SceneObject& top) {
    // The list grows while it is walked, which gives the order by depth: for a top with children A
    // and B, and C below A, it is top, A, B, C.
    List<Ref<SceneObject>> objects{&top};
    for (int i = 0; i < objects.size(); ++i) objects.append(objects[i]->children());
    return objects;
}

bool isNamedAfter(const SceneObject& object, std::string_view field) {
    return object.name == field || (field.starts_with("m_") && object.name == field.substr(2));
}

/// Code that uses an enumeration as an index must be able to trust it; the numbers of flags may be combined.
void checkEnumerator(const Type& enumeration, const Value& written) {
    // Clears the bits of each known number and faults if any remain. With enumerators 1, 2 and 4,
    // a written 5 goes to 4 and then to 0 and passes; 8 stays 8 and is refused.
    std::int64_t unknownBits = written.toInteger().value_or(0);
    for (const Type::Enumerator& each : enumeration.enumerators) unknownBits &= ~each.number;
    if (unknownBits != 0) throw Fault(concat(written.text(), " is no ", enumeration.name, "."));
}

Fault lackOf(const Type& wanted, std::string_view word) {
    return Fault(concat("There is no ", wanted.name, " \"", word, "\"."));
}

/// Gives a field the stand-in for its missing asset, if that type has one. Only the first to miss it raises a fault.
bool standsIn(Object& target, const Member& member, const Value& written) {
    const Type* wanted = member.type->form == Form::reference ? *member.type->target : nullptr;
    if (!wanted || !wanted->is(typeOf<Asset>()) || written.text() == "none") return false;
    const Ref<Object> standIn = Resources::find(written.text(), *wanted) ? nullptr : Resources::standIn(*wanted);
    if (!standIn) return false;

    member.set(&target, standIn);
    static Dictionary<std::string, bool> named;
    if (named.tryAdd(concat(wanted->name, ":", written.text()), true)) throw lackOf(*wanted, written.text());
    return true;
}

} // namespace

void FieldBinder::set(Object& target, std::string_view field, const Value& written) const {
    const Member* member = target.runtimeType().member(field);
    if (!member || member->isOperation()) throw Fault("There is no such field.");
    if (member->role == MemberRole::internal) throw Fault("The field is private.");
    // Has to come before `resolve`, which would throw for the missing asset and leave the field as
    // it was.
    if (standsIn(target, *member, written)) return;
    if (member->type->form != Form::event) return member->set(&target, resolve(*member->type, written));

    auto& event = *static_cast<Event<void()>*>(member->placeIn(&target));
    // Written operations replace the handlers that were there. If a name isn't found, the throw
    // leaves those before it in place.
    event.clear();
    for (const Value& operation : itemsOf(written)) event += findHandler(operation.text());
}

bool FieldBinder::bindsByName(const Member& member) {
    if (member.isOperation() || member.address || member.role == MemberRole::internal) return false;
    const ValueType& type = member.type->form == Form::list ? *member.type->item : *member.type;
    // `*type.target` is null for a type that isn't described. `bindByName` follows the same
    // pointers without a test, so call it only for members that pass here.
    return type.form == Form::reference && *type.target && livesInTree(**type.target);
}

void FieldBinder::bindByName(Object& target, const Member& member) const {
    const bool isList = member.type->form == Form::list;
    const Type& wanted = **(isList ? member.type->item : member.type)->target;
    for (const Ref<SceneObject>& object : outwardFrom(home)) {
        // An object of the right name without a fitting part doesn't end the search; one farther
        // down may still have it.
        if (!isNamedAfter(*object, member.name)) continue;
        ValueList parts;
        // For a list, the parts keep the order of the children, and children without such a part
        // are skipped.
        for (const Ref<SceneObject>& holder : isList ? object->children() : List{object})
            if (const Ref<Object> part = partOf(*holder, wanted)) parts.add(part);
        if (!parts.empty()) return member.set(&target, isList ? Value(parts) : parts.front());
    }
    // Only an authored field must be bound; for other roles a failed search passes silently.
    if (member.role == MemberRole::authored)
        throw Fault(concat("It stays unbound: no object of its name has ", isList ? "children with a " : "a ",
                           wanted.name, "."));
}

Value FieldBinder::resolve(const ValueType& type, const Value& written) const {
    if (type.form == Form::reference) {
        if (!*type.target) throw Fault("The field's type is not described.");
        return resolveReference(**type.target, written);
    }
    if (type.form == Form::list) {
        ValueList items = itemsOf(written);
        // Each item goes through the whole of `resolve`, so lists may hold references, enumerators
        // or further lists.
        for (Value& item : items) item = resolve(*type.item, item);
        return items;
    }
    if (type.form == Form::dictionary) {
        ValueMap entries = written.map();
        for (auto& entry : entries) entry.value = resolve(*type.item, entry.value);
        return entries;
    }
    if (type.form == Form::enumeration && *type.target)
        for (const Value& flag : itemsOf(written)) checkEnumerator(**type.target, flag);
    return written;
}

Ref<Object> FieldBinder::resolveReference(const Type& wanted, const Value& written) const {
    // A map in place of a name describes a group right here: it is made at `home` with these
    // fields.
    if (written.isMap() && wanted.is(typeOf<FieldGroup>())) return partOf(home, wanted, written.map());
    const std::string word = written.text();
    if (word == "none") return nullptr;

    Ref<Object> found;
    // Three sources: assets come from the resources by path, plain words from the tree around
    // `home`, and a word such as "@doors/Gate" from the template at doors/Gate.
    if (!livesInTree(wanted)) found = Resources::find(word, wanted);
    else if (!word.starts_with('@')) found = findInTree(wanted, word);
    else if (const auto other = Resources::find<SceneObject>(word.substr(1))) found = partOf(*other, wanted);
    if (!found) throw lackOf(wanted, word);
    return found;
}

Ref<Object> FieldBinder::findInTree(const Type& wanted, const std::string& path) const {
    if (path == ".") return partOf(home, wanted);
    if (path == "..") return home.parent() ? partOf(*home.parent(), wanted) : nullptr;
    const std::size_t slash = path.find('/');
    // Searches all of `home` first, then all of its parent, and so on up to the root, so a near
    // namesake wins over a distant one. Each wider scope walks the narrower one again.
    for (Ref<SceneObject> scope = &home; scope; scope = scope->parent())
        for (const Ref<SceneObject>& object : outwardFrom(*scope)) {
            // Only the first name is searched for; the rest is a path below it. For "Panel/Title",
            // a Panel without a Title is passed over and the next Panel is tried. Without a slash,
            // `substr` yields the whole path.
            if (object->name != path.substr(0, slash)) continue;
            const Ref<SceneObject> holder = slash == path.npos ? object : object->find(path.substr(slash + 1));
            if (Ref<Object> part = holder ? partOf(*holder, wanted) : nullptr) return part;
        }
    return nullptr;
}

/// What an object offers to a field of that type: itself, a component, or a group whose fields bind below it.
Ref<Object> FieldBinder::partOf(SceneObject& object, const Type& wanted, const ValueMap& groupFields) const {
    if (wanted.is(typeOf<SceneObject>())) return &object;
    if (wanted.is(typeOf<Component>())) return object.get(wanted);

    // A new group is made at each call, so two fields that name the same object get separate
    // groups.
    const Ref<Object> group = wanted.create();
    const FieldBinder inner(object);
    for (const auto& [field, written] : groupFields) inner.set(*group, field, written);
    // Fields that the template wrote are left alone; the other references bind by their names
    // below the object.
    for (const Member& member : wanted.members())
        if (bindsByName(member) && !groupFields.contains(member.name)) inner.bindByName(*group, member);
    return group;
}

Action FieldBinder::findHandler(const std::string& operation) const {
    // The nearest object wins, and on one object the component that comes first.
    for (Ref<SceneObject> scope = &home; scope; scope = scope->parent())
        for (const Ref<Component>& component : scope->components())
            if (const Member* found = component->runtimeType().operation(operation))
                return callbackTo(*component, *found);
    throw Fault(concat("No component here or above has an operation ", operation, " without parameters."));
}

} // namespace engine
