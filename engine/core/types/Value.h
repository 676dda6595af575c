#pragma once
#include "engine/core/Dictionary.h"
#include "engine/core/Object.h"

#include <optional>
#include <string>

namespace engine {

class Value;
using ValueList = List<Value>;
using ValueMap = Dictionary<std::string, Value>;

/// A value whose type is known only at run time: decoded JSON, template fields, arguments of calls by name.
/// Copies share their list or map, like references; `deepCopy` makes a separate one.
class Value {
public:
    enum class Kind : std::uint8_t { none, flag, integer, number, text, list, map, object };

    Value() noexcept = default;
    Value(std::nullptr_t) noexcept {}
    template<std::same_as<bool> T> Value(T flag) noexcept : tag(Kind::flag), whole(flag) {}
    template<class T>
        requires(std::is_enum_v<T> || (std::integral<T> && !std::same_as<T, bool>))
    Value(T integer) noexcept : tag(Kind::integer), whole(static_cast<std::int64_t>(integer)) {}
    Value(double number) noexcept : tag(Kind::number), real(number) {}
    /// Keeps the number as it is written: 0.1f becomes 0.1.
    Value(float number) noexcept;
    Value(std::string text);
    Value(std::string_view text) : Value(std::string(text)) {}
    Value(const char* text) : Value(std::string(text)) {}
    Value(ValueList items);
    Value(ValueMap members);
    Value(AnyRef object) noexcept : tag(object.bound() ? Kind::object : Kind::none), shared(std::move(object)) {}
    template<class T> static Value listOf(const List<T>& items) {
        ValueList values;
        values.append(items);
        return values;
    }
    Value deepCopy() const;

    Kind kind() const noexcept { return tag; }
    bool isNone() const noexcept { return tag == Kind::none; }
    bool isNumeric() const noexcept { return tag == Kind::integer || tag == Kind::number; }
    bool isText() const noexcept { return tag == Kind::text; }
    bool isList() const noexcept { return tag == Kind::list; }
    bool isMap() const noexcept { return tag == Kind::map; }

    /// Conversions by the usual rules ("12" is 12, 1 is true, 2.5 is 2); nothing when the value can't be read so.
    std::optional<bool> toFlag() const;
    std::optional<std::int64_t> toInteger() const;
    std::optional<double> toNumber() const;

    /// The same conversions for values that must fit; they raise a `Fault` otherwise.
    bool flag() const;
    std::int64_t integer() const;
    double number() const;
    /// Every value has a text: empty for none, JSON for lists and maps.
    std::string text() const;
    Object* object() const;
    ValueList& list() const;
    ValueMap& map() const;

    /// A member of a map; none when it is missing or this is no map.
    const Value& operator[](std::string_view key) const;

    /// Lists and maps compare by content, maps in any order; 1 equals 1.0.
    friend bool operator==(const Value& a, const Value& b);

private:
    [[noreturn]] void failAs(const char* wanted) const;

    Kind tag = Kind::none;
    union {
        std::int64_t whole = 0;
        double real;
    };
    AnyRef shared;
};

} // namespace engine
