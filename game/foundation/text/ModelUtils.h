#pragma once
#include "game/foundation/time/DateTime.h"

/// Fills the fields of a described object from named values, such as a decoded JSON object.
class ModelUtils {
public:
    /// Each key names a field, letter case included. Fields of the supported types, lists of them, enumerations (from
    /// numbers) and dates are filled; others are left alone. What fails is logged with its type, field and
    /// place in the list, and stops nothing else.
    static void DictToModel(Object& model, const ValueMap& dict);

    /// `bool`, `float`, `double`, `int`, `unsigned`, `std::int64_t` and `std::string`.
    static bool IsSupportedFieldType(const ValueType& type);
    /// Nothing for an unsupported type. Halves round to the even neighbour. No value gives false, 0 or an empty text,
    /// and so does one that doesn't convert, which is logged under `place`.
    static std::optional<Value> ConvertToSupportedFieldType(const Value& value, const ValueType& type,
                                                            std::string_view place = "A value");
    /// A text must spell an integer; of a number, halves round to the even neighbour.
    static std::optional<std::int64_t> RoundedWholeNumber(const Value& value);
    /// Reads exactly "yyyy-MM-ddTHH:mm:ssZ" and gives that moment in the device's time.
    static std::optional<DateTime> ConvertToDateTime(const Value& value);

    /// A line "name = value" for each field.
    static std::string DumpFields(Object& object);
};
