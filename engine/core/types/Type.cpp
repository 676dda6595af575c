#include "engine/core/types/Type.h"

#include "engine/core/Format.h"
#include "engine/core/types/Describe.h"

#include <algorithm>
#include <cxxabi.h>

namespace engine {

namespace {

struct TypeRegistry {
    List<const Type*> all;
    Dictionary<std::string, const Type*> byName;
    Dictionary<std::uintptr_t, const Type*> byInfo;
};

// Never freed: objects in other static variables may ask for their type while the program ends.
TypeRegistry& typeRegistry() {
    static auto* registry = new TypeRegistry;
    return *registry;
}

const Type objectType(std::type_identity<Object>(), "Object", nullptr);

// The compiler's own records tell a class's first base, so no description has to name it.
const std::type_info* firstBaseOf(const std::type_info& info) noexcept {
    if (auto* single = dynamic_cast<const abi::__si_class_type_info*>(&info)) return single->__base_type;
    if (auto* several = dynamic_cast<const abi::__vmi_class_type_info*>(&info))
        return several->__base_info[0].__base_type;
    return nullptr;
}

bool hasSeveralBases(const std::type_info& info) noexcept {
    auto* several = dynamic_cast<const abi::__vmi_class_type_info*>(&info);
    return several && several->__base_count > 1;
}

const Type* nearestDescribed(const std::type_info* info) noexcept {
    for (; info; info = firstBaseOf(*info))
        if (const Type* const* type = typeRegistry().byInfo.find(reinterpret_cast<std::uintptr_t>(info))) return *type;
    return nullptr;
}

bool fitsNaturally(const ValueType& type, const Value& value) {
    using enum ValueType::Form;
    switch (value.kind()) {
    case Value::Kind::none: return type.form == reference;
    case Value::Kind::flag: return type.form == flag;
    case Value::Kind::integer: return type.form == integer || type.form == enumeration;
    case Value::Kind::number: return type.form == number;
    case Value::Kind::text: return type.form == text;
    case Value::Kind::list: return type.form == list || type.form == floats;
    case Value::Kind::map: return type.form == dictionary;
    case Value::Kind::object:
        return type.form == reference && *type.target && value.object()->runtimeType().is(**type.target);
    }
    return false;
}

/// Higher is better: first by the number of arguments taken, then by how many need no conversion.
int fitOf(const Signature& signature, const ValueList& arguments) {
    if (signature.count > arguments.size()) return -1;
    int fit = signature.count * (arguments.size() + 1);
    for (int i = 0; i < signature.count; ++i) fit += fitsNaturally(*signature.parameters[i], arguments[i]);
    return fit;
}

} // namespace

const Type& Object::runtimeType() const { return *nearestDescribed(&typeid(*this)); }

void* Member::placeIn(const Object* object) const noexcept {
    return address ? address : reinterpret_cast<std::byte*>(const_cast<Object*>(object)) + offset;
}

Value Member::get(Object* object) const {
    if (signature) return call(object);
    if (!object && !address) failOnEmptyReference();
    return type->get(placeIn(object));
}

void Member::set(Object* object, const Value& value) const {
    if (isOperation()) throw Fault(concat(name, " can't be set."));
    if (!object && !address) failOnEmptyReference();
    if (isProperty()) setting->call(object, setter, &value);
    else type->set(placeIn(object), value);
}

Value Member::call(Object* object, const ValueList& arguments) const {
    if (!signature || arguments.size() < signature->count)
        throw Fault(concat(name, " can't be called with these arguments."));
    if (!object && !address) failOnEmptyReference();
    return signature->call(address ? address : object, method, arguments.begin());
}

void Type::enrol() {
    typeRegistry().all.add(this);
    typeRegistry().byName[name] = this;
    typeRegistry().byInfo[reinterpret_cast<std::uintptr_t>(&info)] = this;
}

const Type* Type::find(std::string_view name) noexcept { return typeRegistry().byName.valueOr(name); }

const List<const Type*>& Type::all() noexcept { return typeRegistry().all; }

const Type* Type::base() const noexcept {
    if (!knownBase) knownBase = nearestDescribed(firstBaseOf(info));
    return *knownBase;
}

bool Type::is(const Type& other) const noexcept { return this == &other || (base() && base()->is(other)); }

Ref<Object> Type::create() const {
    if (!maker) throw Fault(concat(name, " can't be created by name."));
    return maker();
}

const List<Member>& Type::members() const {
    if (!knownMembers) {
        MemberCollector collector(base() ? base()->members() : List<Member>());
        if (describe) describe(collector);
        knownMembers = std::move(collector.members);
    }
    return *knownMembers;
}

const Member* Type::member(std::string_view name) const {
    for (int i = members().size() - 1; i >= 0; --i)
        if (members()[i].name == name) return &members()[i];
    return nullptr;
}

const Member* Type::operation(std::string_view name, const ValueList& arguments) const {
    const Member* best = nullptr;
    int bestFit = 0;
    for (const Member& candidate : members()) {
        if (!candidate.isOperation() || candidate.name != name) continue;
        const int fit = fitOf(*candidate.signature, arguments);
        if (fit < bestFit) continue;
        best = &candidate;
        bestFit = fit;
    }
    return best;
}

std::string_view Type::nameOf(std::int64_t number) const noexcept {
    const Enumerator* found = enumerators.findIf([&](const Enumerator& each) { return each.number == number; });
    return found ? found->name : "";
}

std::optional<std::string_view> Type::gapInFields() const {
    if (!base()) return std::nullopt;
    List<const Member*> fields;
    for (int i = base()->members().size(); i < members().size(); ++i)
        if (members()[i].isInstanceField()) fields.add(&members()[i]);
    std::sort(fields.begin(), fields.end(), [](const Member* a, const Member* b) { return a->offset < b->offset; });

    // An interface or a base without a description lies before the own fields, and its size isn't known.
    const bool startIsKnown = !hasSeveralBases(info) && firstBaseOf(info) == &base()->info;
    std::size_t end = startIsKnown ? base()->size : fields.empty() ? size : fields.front()->offset;
    const auto roomBefore = [&end](std::size_t offset) { return offset >= (end + 7) / 8 * 8 + sizeof(void*); };
    std::string_view previous = "";
    for (const Member* field : fields) {
        if (roomBefore(field->offset)) return previous;
        end = std::max(end, field->offset + field->type->size);
        previous = field->name;
    }
    return roomBefore(size) ? std::optional(previous) : std::nullopt;
}

void MemberCollector::operator()(std::string_view heading) {
    if (heading != "optional" && heading != "private")
        throw Fault(concat("\"", heading, "\" is no heading of a description."));
    role = heading == "optional" ? MemberRole::optional : MemberRole::internal;
}

Member& MemberCollector::addField(const char* name, const ValueType& type, std::ptrdiff_t offset) {
    return members.add({.name = name, .role = role, .type = &type, .offset = offset});
}

Member& MemberCollector::addOperation(const char* name, const Signature& signature, AnyMethod method) {
    return members.add({.name = name, .role = role, .method = method, .signature = &signature});
}

Action callbackTo(Object& target, const Member& operation) {
    Action callback;
    callback.owner = AnyRef(&target);
    callback.method = operation.method;
    callback.described = &operation;
    callback.setCode([](const AnyCallback& self) { self.operation()->call(self.target()); });
    return callback;
}

Value callByName(Object& object, std::string_view operation, const ValueList& arguments) {
    const Member* found = object.runtimeType().operation(operation, arguments);
    if (!found)
        throw Fault(concat(object.runtimeType().name, " has no operation ", operation, " for ", arguments.size(),
                           " arguments."));
    return found->call(&object, arguments);
}

void clearReferences(Object& object) {
    for (const Member& member : object.runtimeType().members())
        if (member.isInstanceField() && member.type->clear) member.type->clear(member.placeIn(&object));
}

} // namespace engine
