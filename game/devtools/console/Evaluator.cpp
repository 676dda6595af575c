/*
 * Turns a typed path into a value, and reads, writes, lists or calls what it ends in. The
 * constructor finds the type, then takes Step after Step through fields and properties, with Reach
 * recording the value, its declared type and its described type. Segments it couldn't follow stay
 * in m_unreached, and Call takes a single one left there as the name of an operation. Assign and
 * Invoke may change CommandLine::target, which a later expression reaches as t.
 */
#include "game/devtools/console/Evaluator.h"

#include "game/devtools/console/CommandLine.h"
#include "game/devtools/console/Reflection.h"

using Reflection::Flatten;

namespace {

// Null for a value of another kind, so callers can test for an owner without looking at the kind
// first.
Ref<Object> ObjectIn(const Value& value) {
    const Ref<Object> object = value.kind() == Value::Kind::object ? value.object() : nullptr;
    return object ? object : nullptr;
}

// A map takes the word itself as its key, and a list takes it as a number. The reference leads
// into the container, so Assign can write through it.
Value& ElementOf(const Value& items, const std::string& index) {
    if (items.isMap()) return items.map().at(index);
    if (!items.isList()) throw Fault(concat(Flatten(items, false), " has no element ", index, "."));
    return items.list()[Reflection::Convert(index, TypeOf<int>::value).integer()];
}

// A value of the form floats is given float as its element type here, not its item. An unknown
// container gives an unknown element.
const ValueType* ElementTypeOf(const ValueType* items) {
    return !items ? nullptr : items->form == ValueType::Form::floats ? &TypeOf<float>::value : items->item;
}

/// For an element of a list that may hold anything: what is written there has to be of the same kind.
const ValueType& TypeLike(const Value& value) {
    switch (value.kind()) {
    case Value::Kind::flag: return TypeOf<bool>::value;
    case Value::Kind::integer: return TypeOf<std::int64_t>::value;
    case Value::Kind::number: return TypeOf<double>::value;
    case Value::Kind::text: return TypeOf<std::string>::value;
    default: throw Fault(concat(Flatten(value, false), " can't be replaced by a word."));
    }
}

/// In the spelling of `Reflection::TypeName`; "int[]" is a list.
std::string ParameterTypeNamed(const std::string& typed) {
    static const List<std::string> basic{"bool",   "byte",   "short",  "int",  "uint", "long", "ulong", "float",
                                         "double", "string", "object", "vec2", "vec3", "vec4", "quat",  "color"};
    // Goes on inwards, so "int[][]" becomes "list<list<int>>".
    if (typed.ends_with("[]")) return concat("list<", ParameterTypeNamed(typed.substr(0, typed.size() - 2)), ">");
    if (basic.contains(toLower(typed))) return toLower(typed);
    if (const Type* type = Reflection::FindType(typed)) return toLower(Reflection::FullName(*type));
    throw Fault(concat("invalid parameter type: ", typed));
}

bool HasParameters(const Member& method, const List<std::string>& typeNames) {
    List<std::string> own;
    for (int i = 0; i < method.signature->count; ++i)
        own.add(toLower(Reflection::TypeName(*method.signature->parameters[i])));
    return own == typeNames;
}

// Nothing when there are too few words or one doesn't convert. Call tries overloads with this, so
// a failed conversion means "not this one" and mustn't end the command.
std::optional<ValueList> ArgumentsFor(const Member& method, const List<std::string>& words) {
    if (words.size() < method.signature->count) return std::nullopt;
    ValueList arguments;
    try {
        for (int i = 0; i < method.signature->count; ++i) {
            const ValueType& type = *method.signature->parameters[i];
            // The word null for a text parameter gives an empty text, not the four letters.
            const bool isNoText = words[i] == "null" && type.form == ValueType::Form::text;
            arguments.add(isNoText ? Value("") : Reflection::Convert(words[i], type));
        }
    } catch (const Fault&) {
        return std::nullopt;
    }
    return arguments;
}

std::string ListSignatures(const List<const Member*>& members) {
    std::string lines;
    for (const Member* member : members)
        if (member->isOperation()) lines += concat('\t', Reflection::FormatMethod(*member), '\n');
    return lines;
}

} // namespace

Evaluator::Evaluator(std::string_view expression) : m_path(expression.substr(0, expression.find('('))) {
    // "Mathf.Max(float,float)" is split into the path "Mathf.Max" and the types "float" and
    // "float".
    if (m_path.size() < expression.size())
        m_parameterTypes = split(expression.substr(m_path.size()), "(,)", EmptyPieces::drop);
    // The tests for a dot and a bracket keep type names that merely begin with t as they are.
    // "t[0].name" becomes "CommandLine.target[0].name".
    if (m_path == "t" || m_path.starts_with("t.") || m_path.starts_with("t["))
        m_path.replace(0, 1, "CommandLine.target");

    // A type's own name may have dots, so the longest beginning that names one counts.
    List<std::string> typeName = split(m_path, ".");
    // "Console.Screen.width" is tried whole, then as "Console.Screen", which is a type. The word
    // "width" moves to the front of m_unreached, so the segments keep their order.
    while (!typeName.empty() && !(m_type = Reflection::FindType(join(typeName, "."))))
        m_unreached.insert(0, typeName.removeLast());
    if (!m_type) throw Fault(formatText("type [{0}] not found", m_path));

    m_value = Reflection::FindInstance(*m_type);
    while (!m_unreached.empty() && Step(m_unreached.front())) m_unreached.removeAt(0);
}

bool Evaluator::Step(const std::string& segment) {
    // "children[0]" gives the member "children" and the index "0"; "[1,2]" gives two indexes,
    // applied one after the other.
    List<std::string> pieces = split(segment, "[,]", EmptyPieces::drop);
    if (!m_type || pieces.empty()) return false;
    const Member* member = m_type->member(pieces.removeAt(0));
    if (!member || member->isOperation() || !Reflection::VisibleMembers(*m_type).contains(member)) return false;

    m_member = member;
    // Has to be taken before Reach replaces m_value, which still holds the object that the member
    // belongs to. Assign needs that owner later to write the member back.
    m_owner = ObjectIn(m_value);
    m_indexes = pieces;
    RequireOwner(*member);
    Reach(Reflection::Read(*member, m_owner.get()), member->type);
    for (const std::string& index : m_indexes) Reach(ElementOf(m_value, index), ElementTypeOf(m_declared));
    return true;
}

void Evaluator::RequireOwner(const Member& member) const {
    if (!member.address && !ObjectIn(m_value))
        throw Fault(concat("There is no ", m_type->name, " whose ", member.name, " could be used."));
}

void Evaluator::Reach(Value value, const ValueType* declared) {
    m_value = std::move(value);
    m_declared = declared;
    const bool isReference = declared && declared->form == ValueType::Form::reference;
    const Ref<Object> object = ObjectIn(m_value);
    // An object counts by its runtime type, so members of a derived class can be reached. A null
    // reference keeps its declared type, which still lets the console complete member names. Other
    // values have no described type, and the path can't go on from them.
    m_type = object ? &object->runtimeType() : isReference ? *declared->target : nullptr;
}

// Listings

std::string Evaluator::Dump() const {
    // Operations stay unreached, since Step refuses them, so naming one here ends in this message.
    if (!m_unreached.empty()) throw Fault(formatText("target [{0}] not found", m_path));
    const std::string type = m_type       ? Reflection::FullName(*m_type)
                             : m_declared ? Reflection::TypeName(*m_declared)
                                          : "object";
    return concat(m_type ? ListMembers() : formatText("<b>{0}</b> type:\n", type),
                  formatText("\t[Type]  ==> {0}\n\t[Dump] ==> {1}\n", type, Flatten(m_value, false, m_declared)));
}

std::string Evaluator::ListMembers() const {
    std::string listing =
        formatText("<b>{0}</b> {1}:\n", Reflection::FullName(*m_type), m_type->enumerators.empty() ? "class" : "type");
    for (const Type::Enumerator& each : m_type->enumerators)
        listing += concat('\t', each.name, " = ", each.number, '\n');
    const Ref<Object> object = ObjectIn(m_value);
    for (const Member* member : Reflection::VisibleMembers(*m_type)) {
        if (member->isOperation()) continue;
        std::string shown;
        // A member that can't be read shows its failure in its own row, and the listing goes on.
        // Without an instance, that is the answer for members that need an owner.
        try {
            RequireOwner(*member);
            shown = Flatten(Reflection::Read(*member, object.get()), true, member->type);
        } catch (const Fault& failure) {
            shown = concat("<color=yellow>", failure.what(), "</color>");
        }
        listing += concat('\t', member->name, " = ", shown, '\n');
    }
    return listing;
}

std::string Evaluator::ListMethods() const { return ListSignatures(Reflection::VisibleMembers(*m_type)); }

// Reading, writing and calling

std::string Evaluator::Call(const List<std::string>& arguments, bool saves, bool& succeeded) {
    // No member was stepped to, so m_type is still the one that the constructor found, which both
    // listings rely on.
    if (m_unreached.empty() && !m_member) return saves ? ListMembers() + ListMethods() : Dump();
    if (m_unreached.empty()) {
        if (!arguments.empty()) Assign(arguments[0]);
        return concat(m_path, " = ", Flatten(m_value, true, m_declared));
    }

    List<const Member*> candidates = Candidates(m_unreached.back());
    if (candidates.empty())
        throw Fault(formatText("method [{0}({1})] not found", m_path,
                               join(m_parameterTypes.value_or(List<std::string>()), ", ")));

    // The overload that uses most of the words wins; surplus words are ignored.
    const Member* chosen = nullptr;
    // With the words "5 x", an overload without parameters and one with a single integer both fit,
    // and the second is chosen. Between overloads of equal length the first one stays.
    for (const Member* candidate : candidates)
        if (ArgumentsFor(*candidate, arguments) && (!chosen || candidate->signature->count > chosen->signature->count))
            chosen = candidate;
    if (chosen) return Invoke(*chosen, *ArgumentsFor(*chosen, arguments), saves);

    succeeded = false;
    return formatText(
        "<color=red>\"{0}\" was called with bad parameters.</color>\n<b>{1}.{2}</b> method overloads:\n{3}", m_path,
        Reflection::FullName(*m_type), m_unreached.back(), ListSignatures(candidates));
}

void Evaluator::Assign(const std::string& word) {
    // An element declared as able to hold anything says nothing about how to read the word, so the
    // value it holds now decides.
    const bool isTyped = m_declared && (m_indexes.empty() || m_declared->form != ValueType::Form::any);
    const Value given = Reflection::Convert(word, isTyped ? *m_declared : TypeLike(m_value));
    // An element is changed in a copy of its list, and the list is written back.
    Value whole = m_indexes.empty() ? Value() : m_member->get(m_owner.get()).deepCopy();
    Value* place = &whole;
    // Walks down inside the copy. Without indexes, place stays at whole, and the new value simply
    // becomes the whole.
    for (const std::string& index : m_indexes) place = &ElementOf(*place, index);
    *place = given;
    Reflection::Write(*m_member, m_owner.get(), whole);

    // Read back from the member, so that the answer shows what it holds after the write and not
    // merely what was typed.
    m_value = Reflection::Read(*m_member, m_owner.get());
    // The element lies inside m_value, so it is copied out before the assignment replaces its
    // container.
    for (const std::string& index : m_indexes) m_value = Value(ElementOf(m_value, index));
    if (m_owner) CommandLine::target = m_owner;
}

List<const Member*> Evaluator::Candidates(std::string_view name) const {
    List<std::string> wanted;
    // Done before the check for leftover segments, so a misspelt parameter type is reported as
    // such. Empty parentheses leave wanted empty, and "Max()" then accepts the same overloads as
    // "Max".
    for (const std::string& typed : m_parameterTypes.value_or(List<std::string>()))
        wanted.add(ParameterTypeNamed(typed));
    if (!m_type || m_unreached.size() != 1) return {};
    List<const Member*> candidates = Reflection::VisibleMembers(*m_type);
    candidates.removeIf([&](const Member* each) {
        return !each->isOperation() || each->name != name || (!wanted.empty() && !HasParameters(*each, wanted));
    });
    return candidates;
}

std::string Evaluator::Invoke(const Member& method, const ValueList& arguments, bool saves) const {
    RequireOwner(method);
    const Value result = method.call(ObjectIn(m_value).get(), arguments);
    const std::string shownArguments = Flatten(arguments, true);
    // Flatten puts a bracket at either end of the list; both are cut off in favour of the
    // parentheses.
    std::string text = concat(m_path, '(', shownArguments.substr(1, shownArguments.size() - 2), ')');
    const ValueType& type = *method.signature->result;
    if (!type.read) return text;

    text += " ==> " + Flatten(result, true, &type);
    if (!saves || !(type.item || type.form == ValueType::Form::reference || type.form == ValueType::Form::any))
        return text;
    CommandLine::target = result;
    return text + "\nThe return value has been saved. You can use \"{call | dump} CommandLine.target[....]\" or "
                  "\"{c | d} t[....]\" to access it.";
}
