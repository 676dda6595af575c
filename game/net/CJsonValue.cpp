#include "game/net/CJsonValue.h"

#include "game/foundation/text/ModelUtils.h"
#include "game/net/CJsonHelper.h"

#include <charconv>

namespace {

template<class T> T FittingOrZero(const Value& value) {
    const std::int64_t whole = ModelUtils::RoundedWholeNumber(value).value_or(0);
    return std::in_range<T>(whole) ? static_cast<T>(whole) : 0;
}

std::string GeneralNotation(double number) {
    constexpr int significantDigits = 15;
    char digits[32];
    const char* end =
        std::to_chars(digits, std::end(digits), number, std::chars_format::general, significantDigits).ptr;
    return toUpper(std::string_view(digits, end));
}

} // namespace

const ValueList CJsonValue::defaultList;
const ValueMap CJsonValue::defaultMap;

CJsonValue CJsonValue::CreateFromObject(Value obj) {
    CJsonValue wrapped;
    if (!obj.isNone()) wrapped.jsonObj = std::move(obj);
    return wrapped;
}

CJsonValue& CJsonValue::Parse_(std::string text) {
    json = std::move(text);
    const Result<Value> parsed = parseJson(json);
    jsonObj = parsed ? *parsed : Value();
    return *this;
}

const ValueMap& CJsonValue::GetMap(const Value& jsonObj) { return jsonObj.isMap() ? jsonObj.map() : defaultMap; }

const ValueList& CJsonValue::GetList(const Value& jsonObj) { return jsonObj.isList() ? jsonObj.list() : defaultList; }

const Value& CJsonValue::operator[](int index) const {
    static const Value none{};
    return GetList().hasIndex(index) ? GetList()[index] : none;
}

template<> bool CJsonValue::Cast(const Value& value) {
    return value.isText() ? equalsIgnoringCase(trim(value.text()), "true") : value.toFlag().value_or(false);
}

template<> int CJsonValue::Cast(const Value& value) { return FittingOrZero<int>(value); }

template<> unsigned CJsonValue::Cast(const Value& value) { return FittingOrZero<unsigned>(value); }

template<> std::int64_t CJsonValue::Cast(const Value& value) { return FittingOrZero<std::int64_t>(value); }

template<> double CJsonValue::Cast(const Value& value) { return value.toNumber().value_or(0); }

template<> float CJsonValue::Cast(const Value& value) { return static_cast<float>(Cast<double>(value)); }

template<> std::string CJsonValue::Cast(const Value& value) {
    switch (value.kind()) {
    case Value::Kind::flag: return value.flag() ? "True" : "False";
    case Value::Kind::number: return GeneralNotation(value.number());
    case Value::Kind::integer:
    case Value::Kind::text: return value.text();
    default: return {};
    }
}

template<> ValueList CJsonValue::Cast(const Value& value) { return GetList(value); }

template<> ValueMap CJsonValue::Cast(const Value& value) { return GetMap(value); }

std::string CJsonValue::PrettyPrint() const { return CJsonHelper::FormatJson(json, "    ", INT32_MAX); }

bool CJsonValue::ContainsAll(std::initializer_list<std::string_view> keys) const {
    return std::ranges::all_of(keys, [this](std::string_view key) { return Contains(key); });
}

List<CJsonValue> CJsonValue::Entries() const {
    List<CJsonValue> entries;
    for (const Value& entry : jsonObj.isMap() ? GetMap().values() : GetList())
        if (entry.isMap()) entries.add(CreateFromObject(entry));
    return entries;
}

Dictionary<int, Value> CJsonValue::Numbered(const Value& object) {
    Dictionary<int, Value> members;
    for (const auto& [name, member] : GetMap(object))
        if (const std::optional<int> number = parseInt(name)) members[*number] = member;
    return members;
}

Dictionary<int, int> CJsonValue::NumberedIntegers(const Value& object) {
    Dictionary<int, int> integers;
    for (const auto& [number, member] : Numbered(object)) integers[number] = Cast<int>(member);
    return integers;
}

Dictionary<std::string, int> CJsonValue::NamedIntegers(const Value& object) {
    Dictionary<std::string, int> integers;
    for (const auto& [name, member] : GetMap(object)) integers[name] = Cast<int>(member);
    return integers;
}

Dictionary<std::string, std::string> CJsonValue::Texts(const Value& object) {
    Dictionary<std::string, std::string> texts;
    for (const auto& [name, member] : GetMap(object)) texts[name] = Cast<std::string>(member);
    return texts;
}

List<int> CJsonValue::Integers(const Value& list) {
    List<int> integers;
    for (const Value& element : GetList(list)) integers.add(Cast<int>(element));
    return integers;
}
