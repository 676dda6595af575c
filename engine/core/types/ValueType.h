#pragma once
#include "engine/core/Event.h"
#include "engine/core/maths/Color.h"
#include "engine/core/maths/Geometry.h"
#include "engine/core/maths/Quat.h"
#include "engine/core/types/Value.h"

#include <cstddef>

namespace engine {

/// The description of T, once its source file has registered it. T may be incomplete.
template<class T> inline const Type* described = nullptr;

/// How values of one C++ type pass through a `Value`. What depends on the type is data, so that a hundred kinds of
/// references and lists share the same few functions.
struct ValueType {
    enum class Form : std::uint8_t {
        opaque,
        flag,
        integer,
        number,
        text,
        any,
        floats,
        enumeration,
        reference,
        list,
        dictionary,
        event
    };

    Form form = Form::opaque;
    const char* name = nullptr; ///< of a basic type
    std::size_t size = 0;
    Value (*read)(const void* place, const ValueType& self) = nullptr;
    void (*write)(void* place, const Value& value, const ValueType& self) = nullptr;
    void (*copy)(void* place, const void* source) = nullptr; ///< none for plain data and for what isn't copied
    void (*clear)(void* place) = nullptr;                    ///< none for plain data, which holds on to nothing
    const Type* const* target = nullptr;                     ///< what a reference refers to; the enumeration
    const ValueType* key = nullptr;                          ///< of a dictionary
    const ValueType* item = nullptr;                         ///< of a list or dictionary
    void* (*add)(void* place, const Value& key) = nullptr;   ///< makes a new item
    std::size_t itemOffset = 0;
    std::size_t itemStride = 0;

    /// None for a type without a value form.
    Value get(const void* place) const { return read ? read(place, *this) : Value(); }
    /// Raises a `Fault` when the value doesn't fit.
    void set(void* place, const Value& value) const;

    /// Visits every reference at this place, also those in lists and dictionaries.
    template<class F> void eachReference(void* place, F&& visit) const {
        if (form == Form::reference) visit(*static_cast<AnyRef*>(place));
        if (!item || !item->clear) return;
        for (int i = 0; i < static_cast<AnyList*>(place)->size(); ++i)
            item->eachReference(entry(place, i) + itemOffset, visit);
    }
    /// Where an entry of a list or dictionary lies.
    std::byte* entry(const void* place, int index) const;
};

namespace detail {

template<class T> void copyValue(void* place, const void* source) {
    *static_cast<T*>(place) = *static_cast<const T*>(source);
}
template<class T> void resetValue(void* place) {
    static_cast<T*>(place)->~T();
    new (place) T();
}

Value readEnumeration(const void* place, const ValueType& self);
void writeEnumeration(void* place, const Value& value, const ValueType& self);
Value readReference(const void* place, const ValueType& self);
void writeReference(void* place, const Value& value, const ValueType& self);
Value readItems(const void* place, const ValueType& self);
void writeItems(void* place, const Value& value, const ValueType& self);

} // namespace detail

/// `TypeOf<T>::value` is the `ValueType` of T. A type without a form of its own is known by name only.
template<class T> struct TypeOf {
    static constexpr auto clear() -> void (*)(void*) {
        if constexpr (std::is_trivially_destructible_v<T> || std::is_array_v<T>) return nullptr;
        else if constexpr (std::is_default_constructible_v<T>) return detail::resetValue<T>;
        else return nullptr;
    }
    static constexpr ValueType value{.size = sizeof(T), .clear = clear()};
};

// clang-format off
template<> struct TypeOf<void> { static const ValueType value; };
template<> struct TypeOf<bool> { static const ValueType value; };
template<> struct TypeOf<std::uint8_t> { static const ValueType value; };
template<> struct TypeOf<short> { static const ValueType value; };
template<> struct TypeOf<int> { static const ValueType value; };
template<> struct TypeOf<unsigned> { static const ValueType value; };
template<> struct TypeOf<std::int64_t> { static const ValueType value; };
template<> struct TypeOf<std::uint64_t> { static const ValueType value; };
template<> struct TypeOf<float> { static const ValueType value; };
template<> struct TypeOf<double> { static const ValueType value; };
template<> struct TypeOf<std::string> { static const ValueType value; };
template<> struct TypeOf<Value> { static const ValueType value; };
template<> struct TypeOf<Vec2> { static const ValueType value; };
template<> struct TypeOf<Vec3> { static const ValueType value; };
template<> struct TypeOf<Vec4> { static const ValueType value; };
template<> struct TypeOf<Quat> { static const ValueType value; };
template<> struct TypeOf<Color> { static const ValueType value; };
template<> struct TypeOf<Rect> { static const ValueType value; };
template<> struct TypeOf<Bounds> { static const ValueType value; };
template<> struct TypeOf<Event<void()>> { static const ValueType value; };
// clang-format on

template<class T>
    requires std::is_enum_v<T>
struct TypeOf<T> {
    static constexpr ValueType value{.form = ValueType::Form::enumeration,
                                     .size = sizeof(T),
                                     .read = detail::readEnumeration,
                                     .write = detail::writeEnumeration,
                                     .target = &described<T>};
};

template<class T> struct TypeOf<Ref<T>> {
    static constexpr ValueType value{.form = ValueType::Form::reference,
                                     .size = sizeof(AnyRef),
                                     .read = detail::readReference,
                                     .write = detail::writeReference,
                                     .copy = detail::copyValue<AnyRef>,
                                     .clear = detail::resetValue<AnyRef>,
                                     .target = &described<T>};
};

template<class T>
concept HasValueForm = !requires { TypeOf<T>::clear(); };

template<HasValueForm T> struct TypeOf<List<T>> {
    static void* add(void* place, const Value&) { return &static_cast<List<T>*>(place)->add(T()); }
    static constexpr ValueType value{.form = ValueType::Form::list,
                                     .size = sizeof(AnyList),
                                     .read = detail::readItems,
                                     .write = detail::writeItems,
                                     .copy = detail::copyValue<List<T>>,
                                     .clear = detail::resetValue<List<T>>,
                                     .item = &TypeOf<T>::value,
                                     .add = add,
                                     .itemStride = sizeof(T)};
};

template<class K, HasValueForm V> struct TypeOf<Dictionary<K, V>> {
    using Self = Dictionary<K, V>;
    static void* add(void* place, const Value& key) {
        K converted{};
        TypeOf<K>::value.set(&converted, key);
        return &(*static_cast<Self*>(place))[converted];
    }
    static constexpr ValueType value{.form = ValueType::Form::dictionary,
                                     .size = sizeof(Self),
                                     .read = detail::readItems,
                                     .write = detail::writeItems,
                                     .copy = detail::copyValue<Self>,
                                     .clear = detail::resetValue<Self>,
                                     .key = &TypeOf<K>::value,
                                     .item = &TypeOf<V>::value,
                                     .add = add,
                                     .itemOffset = offsetof(typename Self::Entry, value),
                                     .itemStride = sizeof(typename Self::Entry)};
};

template<class T> Value toValue(const T& typed) { return TypeOf<T>::value.get(&typed); }

/// Raises a `Fault` when the value doesn't fit a T.
template<class T> T valueAs(const Value& value) {
    T typed{};
    TypeOf<T>::value.set(&typed, value);
    return typed;
}

} // namespace engine
