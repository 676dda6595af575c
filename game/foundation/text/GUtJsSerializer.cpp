#include "game/foundation/text/GUtJsSerializer.h"

#include "game/foundation/logging/GUtDebug.h"

#include <charconv>

namespace GLib {

namespace {

/// Always false. The value stays out of the log, since it may be a receipt.
bool RefuseMember(std::string_view name, const Value& member, std::string_view expected) {
    if (!member.isNone()) logWarning("The member \"", name, "\" is not ", expected, ".");
    return false;
}

template<std::integral T> bool ReadWholeNumber(std::string_view name, const Value& member, T& slot) {
    const std::optional<std::int64_t> whole = member.isNumeric() ? member.toInteger() : std::nullopt;
    if (!whole || !std::in_range<T>(*whole)) return RefuseMember(name, member, "a number that fits");
    slot = static_cast<T>(*whole);
    return true;
}

} // namespace

Ref<GUtJsSerializer> GUtJsSerializer::Make(Value jso, bool bWrite) {
    if (bWrite) return make<GUtJsSerializeWrite>(std::move(jso));
    return make<GUtJsSerializeRead>(std::move(jso));
}

std::string GUtJsSerializer::ByteToHexString(std::string_view bdata) {
    std::string digits;
    for (const std::uint8_t byte : bdata) TextArgument(byte).appendTo(digits, "X2");
    return digits;
}

std::string GUtJsSerializer::HexUTF8Decode(std::string_view s) {
    std::string bytes;
    for (std::string_view rest = s; rest.size() >= 2; rest.remove_prefix(2)) {
        std::uint8_t byte = 0;
        if (std::from_chars(rest.data(), rest.data() + 2, byte, 16).ptr != rest.data() + 2)
            throw Fault(concat("\"", rest.substr(0, 2), "\" is not hexadecimal."));
        bytes += static_cast<char>(byte);
    }
    if (fromUnits(toUnits(bytes)) == bytes) return bytes;
    GUtDebug::Print(formatText("HexUTF8Decode try decode string '{0}' fail", s));
    return "";
}

bool GUtJsSerializeRead::Serialize(std::string_view name, bool& slot) {
    const Value& member = JasonData[name];
    if (member.kind() != Value::Kind::flag) return RefuseMember(name, member, "true or false");
    slot = member.flag();
    return true;
}

bool GUtJsSerializeRead::Serialize(std::string_view name, std::string& slot) {
    const Value& member = JasonData[name];
    if (!member.isText()) return RefuseMember(name, member, "a text");
    slot = member.text();
    return true;
}

bool GUtJsSerializeRead::Serialize(std::string_view name, float& slot) {
    const Value& member = JasonData[name];
    if (!member.isNumeric()) return RefuseMember(name, member, "a number");
    slot = static_cast<float>(member.number());
    return true;
}

bool GUtJsSerializeRead::Serialize(std::string_view name, int& slot) {
    return ReadWholeNumber(name, JasonData[name], slot);
}

bool GUtJsSerializeRead::Serialize(std::string_view name, std::int64_t& slot) {
    return ReadWholeNumber(name, JasonData[name], slot);
}

bool GUtJsSerializeRead::Serialize(std::string_view name, Value& slot) {
    const Value member = JasonData[name];
    if (!member.isMap() && !member.isList()) return RefuseMember(name, member, "an object or an array");
    slot = member;
    return true;
}

bool GUtJsSerializeWrite::Write(std::string_view name, Value value) {
    JasonData.map()[name] = std::move(value);
    return true;
}

} // namespace GLib
