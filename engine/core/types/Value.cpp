#include "engine/core/types/Value.h"

#include "engine/core/Format.h"
#include "engine/core/Text.h"
#include "engine/core/types/Json.h"
#include "engine/core/types/Type.h"

#include <algorithm>
#include <charconv>

namespace engine {

namespace {

template<class T> struct Boxed final : Object {
    explicit Boxed(T initial) : content(std::move(initial)) {}
    T content;
};

template<class T> T& unbox(const AnyRef& box) { return static_cast<Boxed<T>*>(box.bound())->content; }

bool haveSameMembers(const ValueMap& a, const ValueMap& b) {
    return a.size() == b.size() && std::all_of(a.begin(), a.end(), [&](const ValueMap::Entry& entry) {
               const Value* other = b.find(entry.key);
               return other && *other == entry.value;
           });
}

} // namespace

Value::Value(float number) noexcept : tag(Kind::number), real(number) {
    char digits[32];
    std::from_chars(digits, std::to_chars(digits, std::end(digits), number).ptr, real);
}

Value::Value(std::string text) : tag(Kind::text), shared(make<Boxed<std::string>>(std::move(text))) {}
Value::Value(ValueList items) : tag(Kind::list), shared(make<Boxed<ValueList>>(std::move(items))) {}
Value::Value(ValueMap members) : tag(Kind::map), shared(make<Boxed<ValueMap>>(std::move(members))) {}

Value Value::deepCopy() const {
    if (isList()) {
        ValueList items = list();
        for (Value& item : items) item = item.deepCopy();
        return items;
    }
    if (isMap()) {
        ValueMap members = map();
        for (auto& member : members) member.value = member.value.deepCopy();
        return members;
    }
    return *this;
}

std::optional<bool> Value::toFlag() const {
    if (isText() && equalsIgnoringCase(unbox<std::string>(shared), "true")) return true;
    if (isText() && equalsIgnoringCase(unbox<std::string>(shared), "false")) return false;
    if (const auto numeric = toNumber()) return *numeric != 0;
    return std::nullopt;
}

std::optional<std::int64_t> Value::toInteger() const {
    if (tag == Kind::integer || tag == Kind::flag) return whole;
    if (isText())
        if (const auto parsed = parseInteger(unbox<std::string>(shared))) return parsed;
    const auto numeric = toNumber();
    if (numeric && *numeric >= -0x1p63 && *numeric < 0x1p63) return static_cast<std::int64_t>(*numeric);
    return std::nullopt;
}

std::optional<double> Value::toNumber() const {
    if (tag == Kind::number) return real;
    if (tag == Kind::integer || tag == Kind::flag) return static_cast<double>(whole);
    return isText() ? parseNumber(unbox<std::string>(shared)) : std::nullopt;
}

bool Value::flag() const {
    if (const auto converted = toFlag()) return *converted;
    failAs("true or false");
}

std::int64_t Value::integer() const {
    if (const auto converted = toInteger()) return *converted;
    failAs("a whole number");
}

double Value::number() const {
    if (const auto converted = toNumber()) return *converted;
    failAs("a number");
}

std::string Value::text() const {
    switch (tag) {
    case Kind::none: return {};
    case Kind::flag: return whole ? "true" : "false";
    case Kind::integer: return concat(whole);
    case Kind::number: return concat(real);
    case Kind::text: return unbox<std::string>(shared);
    case Kind::list:
    case Kind::map: return toJson(*this);
    case Kind::object: return std::string(shared.bound()->runtimeType().name);
    }
    return {};
}

Object* Value::object() const {
    if (tag != Kind::object && tag != Kind::none) failAs("an object");
    return shared.bound();
}

ValueList& Value::list() const {
    if (!isList()) failAs("a list");
    return unbox<ValueList>(shared);
}

ValueMap& Value::map() const {
    if (!isMap()) failAs("a map");
    return unbox<ValueMap>(shared);
}

const Value& Value::operator[](std::string_view key) const {
    static const Value none = nullptr;
    const Value* member = isMap() ? map().find(key) : nullptr;
    return member ? *member : none;
}

void Value::failAs(const char* wanted) const { throw Fault(concat("\"", text(), "\" is not ", wanted, ".")); }

bool operator==(const Value& a, const Value& b) {
    using enum Value::Kind;
    if (a.tag != b.tag) return a.isNumeric() && b.isNumeric() && a.number() == b.number();
    switch (a.tag) {
    case none: return true;
    case flag:
    case integer: return a.whole == b.whole;
    case number: return a.real == b.real;
    case text: return unbox<std::string>(a.shared) == unbox<std::string>(b.shared);
    case list: return a.list() == b.list();
    case map: return haveSameMembers(a.map(), b.map());
    case object: return a.shared == b.shared;
    }
    return false;
}

} // namespace engine
