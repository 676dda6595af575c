#include "game/foundation/text/QuillonFormatter.h"

#include "game/foundation/time/DateTime.h"

namespace StringLib {

namespace {

std::string PatternedText(const Value& value, std::string_view pattern) {
    if (pattern.empty()) return value.text();
    if (const std::optional<DateTime> date = DateTime::parse(value.text())) return date->format(pattern);
    if (!value.isNumeric()) return value.text();

    std::string text;
    (value.kind() == Value::Kind::integer ? TextArgument(value.integer()) : TextArgument(value.number()))
        .appendTo(text, pattern);
    return text;
}

/// The text for a place that is given without its braces; nothing when it names no value.
std::optional<std::string> FilledPlace(std::string_view place, const ValueMap& values) {
    const std::string_view key = place.substr(0, place.find(':'));
    const Value* value = values.find(key);
    if (!value || place.size() == key.size() + 1) return std::nullopt;
    return PatternedText(*value, place.substr(std::min(key.size() + 1, place.size())));
}

} // namespace

std::string QuillonFormatter::Inject(std::string_view format, const ValueMap& attributes) {
    std::string text;
    while (!format.empty()) {
        const std::size_t end = format[0] == '{' ? format.find('}') : format.npos;
        const std::optional<std::string> filled =
            end == format.npos ? std::nullopt : FilledPlace(format.substr(1, end - 1), attributes);
        text += filled ? *filled : format.substr(0, 1);
        format.remove_prefix(filled ? end + 1 : 1);
    }
    return text;
}

} // namespace StringLib
