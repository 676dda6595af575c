#include "engine/core/types/ValueType.h"

#include "engine/core/Format.h"
#include "engine/core/Text.h"
#include "engine/core/types/Type.h"

#include <cstring>

namespace engine {

namespace {

using Form = ValueType::Form;

template<class T> Value readBasic(const void* place, const ValueType&) { return *static_cast<const T*>(place); }

/// A text may say "nan" or "1e99", which nothing that is given by name can work with.
template<class T> T numberFrom(const Value& value) {
    const T number = static_cast<T>(value.number());
    if (value.isText() && !std::isfinite(number)) throw Fault(concat(value.text(), " is no finite number."));
    return number;
}

template<class T> void writeBasic(void* place, const Value& value, const ValueType& self) {
    T& to = *static_cast<T*>(place);
    if constexpr (std::same_as<T, Value>) to = value;
    else if constexpr (std::same_as<T, bool>) to = value.flag();
    else if constexpr (std::same_as<T, std::string>) to = value.text();
    else if constexpr (std::floating_point<T>) to = numberFrom<T>(value);
    else if (std::in_range<T>(value.integer())) to = static_cast<T>(value.integer());
    else throw Fault(concat(value.text(), " is outside the range of ", self.name, "."));
}

template<class T> constexpr ValueType basicType(Form form, const char* name) {
    constexpr bool plain = std::is_trivially_copyable_v<T>;
    return {form,
            name,
            sizeof(T),
            readBasic<T>,
            writeBasic<T>,
            plain ? nullptr : detail::copyValue<T>,
            plain ? nullptr : detail::resetValue<T>};
}

Value readFloats(const void* place, const ValueType& self) {
    ValueList numbers;
    for (std::size_t i = 0; i < self.size / sizeof(float); ++i) numbers.add(static_cast<const float*>(place)[i]);
    return numbers;
}

/// Reads the numbers of a list into `typed`; those from `least` on may be left out and keep their defaults.
template<class T> T fromNumbers(const Value& value, int least, const char* name) {
    constexpr int most = sizeof(T) / sizeof(float);
    if (!value.isList() || value.list().size() < least || value.list().size() > most)
        throw Fault(concat(value.text(), " is not a ", name, " of ", most, " numbers."));
    T typed;
    for (int i = 0; i < value.list().size(); ++i) reinterpret_cast<float*>(&typed)[i] = valueAs<float>(value.list()[i]);
    return typed;
}

template<class T, int least> void writeFloats(void* place, const Value& value, const ValueType& self) {
    *static_cast<T*>(place) = fromNumbers<T>(value, least, self.name);
}

void writeRotation(void* place, const Value& value, const ValueType& self) {
    const bool isEuler = value.isList() && value.list().size() == 3;
    *static_cast<Quat*>(place) =
        isEuler ? Quat::fromEuler(valueAs<Vec3>(value)) : fromNumbers<Quat>(value, 4, self.name);
}

void writeColor(void* place, const Value& value, const ValueType& self) {
    const std::optional<Color> fromHex = value.isText() ? Color::fromHex(value.text()) : std::nullopt;
    *static_cast<Color*>(place) = fromHex ? *fromHex : fromNumbers<Color>(value, 3, self.name);
}

std::int64_t enumeratorNumber(const Type* enumeration, const Value& value) {
    if (const auto number = value.toInteger()) return *number;
    List<std::string> names;
    if (enumeration)
        for (const Type::Enumerator& enumerator : enumeration->enumerators) {
            if (enumerator.name == value.text()) return enumerator.number;
            names.add(std::string(enumerator.name));
        }
    throw Fault(concat("\"", value.text(), "\" is none of: ", join(names, ", "), "."));
}

} // namespace

constinit const ValueType TypeOf<void>::value{.name = "void"};
constinit const ValueType TypeOf<bool>::value = basicType<bool>(Form::flag, "bool");
constinit const ValueType TypeOf<std::uint8_t>::value = basicType<std::uint8_t>(Form::integer, "byte");
constinit const ValueType TypeOf<short>::value = basicType<short>(Form::integer, "short");
constinit const ValueType TypeOf<int>::value = basicType<int>(Form::integer, "int");
constinit const ValueType TypeOf<unsigned>::value = basicType<unsigned>(Form::integer, "uint");
constinit const ValueType TypeOf<std::int64_t>::value = basicType<std::int64_t>(Form::integer, "long");
constinit const ValueType TypeOf<std::uint64_t>::value = basicType<std::uint64_t>(Form::integer, "ulong");
constinit const ValueType TypeOf<float>::value = basicType<float>(Form::number, "float");
constinit const ValueType TypeOf<double>::value = basicType<double>(Form::number, "double");
constinit const ValueType TypeOf<std::string>::value = basicType<std::string>(Form::text, "string");
constinit const ValueType TypeOf<Value>::value = basicType<Value>(Form::any, "object");
constinit const ValueType TypeOf<Vec2>::value{Form::floats, "Vec2", sizeof(Vec2), readFloats, writeFloats<Vec2, 2>};
constinit const ValueType TypeOf<Vec3>::value{Form::floats, "Vec3", sizeof(Vec3), readFloats, writeFloats<Vec3, 2>};
constinit const ValueType TypeOf<Vec4>::value{Form::floats, "Vec4", sizeof(Vec4), readFloats, writeFloats<Vec4, 4>};
constinit const ValueType TypeOf<Rect>::value{Form::floats, "Rect", sizeof(Rect), readFloats, writeFloats<Rect, 4>};
constinit const ValueType TypeOf<Bounds>::value{Form::floats, "Bounds", sizeof(Bounds), readFloats,
                                                writeFloats<Bounds, 6>};
constinit const ValueType TypeOf<Quat>::value{Form::floats, "Quat", sizeof(Quat), readFloats, writeRotation};
constinit const ValueType TypeOf<Color>::value{Form::floats, "Color", sizeof(Color), readFloats, writeColor};
constinit const ValueType TypeOf<Event<void()>>::value{
    .form = Form::event, .name = "event", .size = sizeof(AnyEvent), .clear = detail::resetValue<Event<void()>>};

void ValueType::set(void* place, const Value& value) const {
    if (!write) throw Fault("Values of this type can't be given by name.");
    write(place, value, *this);
}

std::byte* ValueType::entry(const void* place, int index) const {
    return static_cast<std::byte*>(const_cast<void*>(static_cast<const AnyList*>(place)->bytes())) + index * itemStride;
}

Value detail::readEnumeration(const void* place, const ValueType& self) {
    std::int64_t number = 0;
    std::memcpy(&number, place, self.size);
    const std::size_t unusedBits = 64 - 8 * self.size;
    return number << unusedBits >> unusedBits;
}

// A list stands for flags that are combined.
void detail::writeEnumeration(void* place, const Value& value, const ValueType& self) {
    std::int64_t number = 0;
    for (const Value& flag : value.isList() ? value.list() : ValueList{value})
        number |= enumeratorNumber(*self.target, flag);
    std::memcpy(place, &number, self.size);
}

Value detail::readReference(const void* place, const ValueType&) { return *static_cast<const AnyRef*>(place); }

void detail::writeReference(void* place, const Value& value, const ValueType& self) {
    const Object* object = value.object();
    const Type* wanted = *self.target;
    if (object && (!wanted || !object->runtimeType().is(*wanted)))
        throw Fault(concat("A ", object->runtimeType().name, " is no ", wanted ? wanted->name : "fit here", "."));
    *static_cast<AnyRef*>(place) = AnyRef(object);
}

Value detail::readItems(const void* place, const ValueType& self) {
    const Value items = self.key ? Value(ValueMap()) : Value(ValueList());
    for (int i = 0; i < static_cast<const AnyList*>(place)->size(); ++i) {
        const std::byte* entry = self.entry(place, i);
        Value item = self.item->get(entry + self.itemOffset);
        if (self.key) items.map()[self.key->get(entry).text()] = std::move(item);
        else items.list().add(std::move(item));
    }
    return items;
}

void detail::writeItems(void* place, const Value& value, const ValueType& self) {
    if (self.key) {
        const ValueMap& items = value.map();
        self.clear(place);
        for (const auto& [key, item] : items) self.item->set(self.add(place, key), item);
    } else {
        const ValueList& items = value.list();
        self.clear(place);
        for (const Value& item : items) self.item->set(self.add(place, {}), item);
    }
}

} // namespace engine
