#pragma once
#include "game/foundation/text/AnonymousObject.h"

namespace StringLib {

/// Fills the named places `{name}` and `{count:D4}` of a text. Numbers take the patterns of `formatText`, dates those
/// of `DateTime::format`. A place without a value stays as it is.
class QuillonFormatter {
public:
    /// From the public fields and properties of a described object.
    static std::string QuillonFormat(std::string_view formatString, Object* injectionObject) {
        return Inject(formatString, GetPropertyHash(injectionObject));
    }
    /// Empty for no object.
    static ValueMap GetPropertyHash(Object* properties) {
        return properties ? AnonymousObject::ToDict(*properties) : ValueMap();
    }

    /// Values are taken as they are: braces in one are never read as a place.
    static std::string Inject(std::string_view format, const ValueMap& attributes);
    static std::string InjectSingleValue(std::string_view format, std::string key, Value replacementValue) {
        return Inject(format, {{std::move(key), std::move(replacementValue)}});
    }
};

} // namespace StringLib
