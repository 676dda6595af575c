#include "game/devtools/console/Reflection.h"

#include "engine/assets/Asset.h"
#include "engine/widgets/controls/TextField.h"
#include "game/devtools/console/CommandLine.h"

namespace Reflection {

namespace {

using Form = ValueType::Form;

const Type* TargetOf(const ValueType& type) { return type.target ? *type.target : nullptr; }

std::string NameOf(Object& object) {
    const std::string kind = FullName(object.runtimeType());
    if (const auto* sceneObject = dynamic_cast<SceneObject*>(&object))
        return concat(sceneObject->name, " (", kind, ")");
    if (const auto* asset = dynamic_cast<Asset*>(&object)) return concat(asset->name, " (", kind, ")");
    const auto* component = dynamic_cast<Component*>(&object);
    return component ? concat(component->object().name, " (", kind, ")") : kind;
}

bool IsGone(const Value& value) {
    return value.isNone() ||
           (value.kind() == Value::Kind::object && (!value.object() || value.object()->isDestroyed()));
}

std::string FlattenItems(const Value& items, bool highlight, const ValueType* type) {
    const ValueType* itemType = type ? type->item : nullptr;
    List<std::string> texts;
    if (items.isList())
        for (const Value& item : items.list()) texts.add(Flatten(item, highlight, itemType));
    else
        for (const auto& [key, item] : items.map())
            texts.add(concat(Flatten(key, highlight), ": ", Flatten(item, highlight, itemType)));
    return items.isList() ? concat('[', join(texts, ", "), ']') : concat('{', join(texts, ", "), '}');
}

bool IsSecret(const Member& member, Object* owner) {
    if (!member.type || member.type->form != Form::text) return false;
    const auto* field = dynamic_cast<TextField*>(owner);
    return (field && field->isSecret) || containsText(toLower(member.name), "password");
}

bool NamesAnEnumerator(std::string_view word, const ValueType& type) {
    const Type* names = TargetOf(type);
    return names && names->enumerators.findIf([word](const Type::Enumerator& each) { return each.name == word; });
}

Value ConvertItems(std::string_view word, const ValueType& itemType) {
    ValueList items;
    for (const std::string& piece : split(word, "{[,]}", EmptyPieces::drop))
        items.add(Convert(CommandLine::EvalLiteral(trim(piece)), itemType));
    return items;
}

Value SavedTargetAs(const ValueType& type) {
    const Value& saved = CommandLine::target;
    if (type.form == Form::any) return saved;
    const Type* wanted = TargetOf(type);
    const bool isObject = saved.kind() == Value::Kind::object, isItems = saved.isList() || saved.isMap();
    const bool wantsItems = type.item || type.form == Form::floats;
    const bool fits = !IsGone(saved) &&
                      (type.form == Form::reference ? isObject && wanted && saved.object()->runtimeType().is(*wanted)
                                                    : !isObject && isItems == wantsItems);
    if (!fits) throw Fault("Parameter type is not matched");
    return saved;
}

} // namespace

std::string FullName(const Type& type) { return replaceAll(type.name, "::", "."); }

std::string ShortName(const Type& type) { return split(type.name, ":").back(); }

const Type* FindType(std::string_view name) {
    const std::string scoped = replaceAll(name, ".", "::");
    const Type* found = Type::find(scoped);
    for (const std::string& space : CommandLine::UsingNames())
        if (!found) found = Type::find(concat(replaceAll(space, ".", "::"), "::", scoped));
    return found;
}

Ref<Object> FindInstance(const Type& type) {
    if (!type.is(typeOf<Component>())) return nullptr;
    for (const Search search : {Search::activeOnly, Search::includeInactive})
        for (const Ref<Component>& component : World::all<Component>(search))
            if (component->runtimeType().is(type)) return component;
    return nullptr;
}

List<const Member*> VisibleMembers(const Type& type) {
    List<const Member*> visible;
    for (const Member& member : type.members())
        if (member.role != MemberRole::internal || CommandLine::nonPublic) visible.add(&member);
    return visible;
}

std::string TypeName(const ValueType& type) {
    if (type.key) return concat("Dictionary<", TypeName(*type.key), ", ", TypeName(*type.item), ">");
    if (type.item) return concat("List<", TypeName(*type.item), ">");
    return TargetOf(type) ? FullName(*TargetOf(type)) : type.name ? type.name : "?";
}

std::string FormatMethod(const Member& method) {
    List<std::string> parameters;
    for (int i = 0; i < method.signature->count; ++i)
        parameters.add(concat("<color=cyan>", TypeName(*method.signature->parameters[i]), "</color>"));
    return formatText("<color=lime>{0}{1}</color> <color=cyan>{2}</color> {3} ({4})",
                      method.role == MemberRole::internal ? "private" : "public", method.address ? " static" : "",
                      TypeName(*method.signature->result), method.name, join(parameters, ", "));
}

std::string Flatten(const Value& value, bool highlight, const ValueType* type) {
    const auto in = [highlight](const char* color, const std::string& text) {
        return highlight ? concat("<color=", color, '>', text, "</color>") : text;
    };
    constexpr const char* otherColor = "#ddddddff";
    if (type && !type->read) return in(otherColor, "(not shown)");
    if (IsGone(value)) return in("lime", "null");
    if (value.kind() == Value::Kind::flag) return in("lime", value.flag() ? "true" : "false");
    if (value.isText()) return in("orange", concat('"', value.text(), '"'));
    if (value.isList() || value.isMap()) return FlattenItems(value, highlight, type);
    if (!value.isNumeric()) return in(otherColor, NameOf(*value.object()));

    const Type* names = type && type->form == Form::enumeration ? TargetOf(*type) : nullptr;
    const std::string_view name = names ? names->nameOf(value.integer()) : "";
    return name.empty() ? in("yellow", value.text()) : in(otherColor, std::string(name));
}

Value Read(const Member& member, Object* owner) { return IsSecret(member, owner) ? "********" : member.get(owner); }

void Write(const Member& member, Object* owner, const Value& value) {
    if (!member.type->item) return member.set(owner, value);
    // A list is emptied before its new items are checked.
    const Value before = member.get(owner);
    try {
        member.set(owner, value);
    } catch (const Fault&) {
        member.set(owner, before);
        throw;
    }
}

Value Convert(std::string_view word, const ValueType& type) {
    if (word == "t") return SavedTargetAs(type);
    const Value text = word;
    switch (type.form) {
    case Form::text: return text;
    case Form::any: return word == "null" ? Value() : text;
    case Form::flag: return text.flag();
    case Form::number: return valueAs<double>(text);
    case Form::floats: return word.starts_with('#') ? text : ConvertItems(word, TypeOf<float>::value);
    case Form::list: return ConvertItems(word, *type.item);
    case Form::enumeration:
        if (NamesAnEnumerator(word, type)) return text;
        [[fallthrough]];
    case Form::integer:
        if (const std::optional<std::int64_t> number = parseInteger(word)) return *number;
        break;
    case Form::reference:
        if (word == "null") return {};
        break;
    default: break;
    }
    throw Fault(concat('"', word, "\" is no ", TypeName(type), "."));
}

std::string Masked(std::string_view secret) { return concat(unitRange(secret, 0, 4), "****"); }

} // namespace Reflection
