#include "game/foundation/text/ModelUtils.h"

#include "game/foundation/logging/Logger.h"
#include "game/foundation/text/Utility.h"

namespace {

using FieldForm = ValueType::Form;

template<class... T> bool IsOneOfTypes(const ValueType& type) { return ((&type == &TypeOf<T>::value) || ...); }

std::optional<Value> ConvertedFieldValue(const Value& value, const ValueType& type) {
    if (type.form == FieldForm::text) return value.text();
    if (type.form == FieldForm::number) return value.toNumber();
    if (type.form == FieldForm::flag) return value.isText() ? GLib::Utility::ParseFlag(value.text()) : value.toFlag();

    const std::optional<std::int64_t> whole = ModelUtils::RoundedWholeNumber(value);
    if (whole && IsOneOfTypes<int>(type) && !std::in_range<int>(*whole)) return std::nullopt;
    if (whole && IsOneOfTypes<unsigned>(type) && !std::in_range<unsigned>(*whole)) return std::nullopt;
    return whole;
}

void FillEnumerationField(void* place, const ValueType& type, const Value& value) {
    if (value.isNone()) throw Fault("An enumeration needs a value.");
    if (!value.isNumeric()) return;
    const std::optional<int> number = parseInt(value.text());
    if (!number) throw Fault(concat(value.text(), " is not a value of an enumeration."));
    type.set(place, *number);
}

void FillListField(void* place, const ValueType& type, const Value& value, std::string_view name) {
    if (!value.isList() || !ModelUtils::IsSupportedFieldType(*type.item)) return;
    ValueList items;
    for (const Value& item : value.list())
        items.add(*ModelUtils::ConvertToSupportedFieldType(item, *type.item, concat(name, "[", items.size(), "]")));
    type.set(place, std::move(items));
}

void FillDateField(void* place, const ValueType& type, const Value& value) {
    const std::optional<DateTime> local = ModelUtils::ConvertToDateTime(value);
    if (!local) return;
    if (IsOneOfTypes<DateTime>(type)) *static_cast<DateTime*>(place) = *local;
    else *static_cast<OffsetDateTime*>(place) = OffsetDateTime::at(local->toUtc(), local->deviceOffset());
}

void FillModelField(void* place, const ValueType& type, const Value& value, std::string_view name) {
    if (type.form == FieldForm::enumeration) FillEnumerationField(place, type, value);
    else if (type.form == FieldForm::list) FillListField(place, type, value, name);
    else if (IsOneOfTypes<DateTime, OffsetDateTime>(type)) FillDateField(place, type, value);
    else if (const std::optional<Value> converted = ModelUtils::ConvertToSupportedFieldType(value, type, name))
        type.set(place, *converted);
}

void WarnOfModelField(std::string_view key) { Logger::LogWarning("Failed to serialize field \"", key, "\"."); }

} // namespace

void ModelUtils::DictToModel(Object& model, const ValueMap& dict) {
    for (const auto& [key, value] : dict) {
        const Member* field = model.runtimeType().member(key);
        const std::string name = concat(model.runtimeType().name, ".", key);
        try {
            if (field && field->isInstanceField()) FillModelField(field->placeIn(&model), *field->type, value, name);
            else WarnOfModelField(key);
        } catch (const Fault& fault) {
            WarnOfModelField(key);
            Logger::LogException(Fault(concat(name, ": ", fault.what())));
        }
    }
}

bool ModelUtils::IsSupportedFieldType(const ValueType& type) {
    return IsOneOfTypes<bool, float, double, int, unsigned, std::int64_t, std::string>(type);
}

std::optional<std::int64_t> ModelUtils::RoundedWholeNumber(const Value& value) {
    if (value.isText()) return parseInteger(value.text());
    return (value.kind() == Value::Kind::number ? Value(std::nearbyint(value.number())) : value).toInteger();
}

std::optional<Value> ModelUtils::ConvertToSupportedFieldType(const Value& value, const ValueType& type,
                                                             std::string_view place) {
    if (!IsSupportedFieldType(type)) return std::nullopt;
    if (std::optional<Value> converted = ConvertedFieldValue(value, type)) return converted;
    if (!value.isNone())
        Logger::LogException(Fault(concat(place, ": \"", value.text(), "\" does not convert to ", type.name, ".")));
    return type.form == FieldForm::flag ? Value(false) : Value(0);
}

std::optional<DateTime> ModelUtils::ConvertToDateTime(const Value& value) {
    const std::optional<DateTime> local = value.isText() ? DateTime::parse(value.text()) : std::nullopt;
    return local && local->toUtc().format("yyyy-MM-ddTHH:mm:ssZ") == value.text() ? local : std::nullopt;
}

std::string ModelUtils::DumpFields(Object& object) {
    std::string lines;
    for (const Member& member : object.runtimeType().members()) {
        if (!member.isInstanceField()) continue;
        const Value value = member.get(&object);
        lines += formatText("{0} = {1}\n", member.name, value.isNone() ? "null" : value.text());
    }
    return lines;
}
