#include "game/foundation/text/MString.h"

#include "game/foundation/MCalculations.h"

#include <charconv>

namespace MExtensions {

namespace {

/// Builders up to this size take all their room at once, so that no later text can make them grow.
constexpr int largestReservedCapacity = 1024;
constexpr int mostBytesPerUnit = 3;

/// Empty unless the whole range is there.
std::u16string_view WholeRangeOf(std::u16string_view units, int start, int length) {
    if (start < 0 || length <= 0 || std::int64_t{start} + length > std::ssize(units)) return {};
    return units.substr(start, length);
}

/// Too many digits wrap around.
int LeadingNumberOf(std::u16string_view text) {
    std::uint32_t number = 0;
    for (const char16_t c : text) {
        if (!MCalculations::IsDigitsOnly(c)) break;
        number = number * 10 + MCalculations::CharToInt(c);
    }
    return static_cast<int>(number);
}

std::string_view BeforeTerminator(std::string_view text) { return text.substr(0, text.find('\0')); }

} // namespace

MString::MString(int capacity, int maxCapacity) : maxCapacity(maxCapacity) {
    if (capacity < 0 || capacity > maxCapacity) failOnIndex(capacity, maxCapacity);
    units.reserve(maxCapacity <= largestReservedCapacity ? maxCapacity : capacity);
    shown.reserve(units.capacity() * mostBytesPerUnit);
}

void MString::SetLength(int length) {
    if (length < 0 || length > maxCapacity) failOnIndex(length, maxCapacity);
    units.resize(length);
}

char16_t& MString::operator[](int index) {
    if (index < 0 || index >= Length()) failOnIndex(index, Length());
    return units[index];
}

void MString::Append(std::string_view text) {
    RequireRoomFor(unitCount(text));
    appendUnits(units, text);
}

void MString::Append(std::u16string_view characters) {
    RequireRoomFor(std::ssize(characters));
    units += characters;
}

void MString::Append_Int(int number) {
    char digits[12];
    Append(std::string_view(digits, std::to_chars(digits, std::end(digits), number).ptr));
}

void MString::AppendSubString(std::string_view source, int strStartIndex, int length) {
    Append(WholeRangeOf(toUnits(source), strStartIndex, length));
}

void MString::AppendSubString(const MString& source, int strStartIndex, int length) {
    Append(WholeRangeOf(source.units, strStartIndex, length));
}

void MString::ClearAppend(std::string_view text) {
    Clear();
    Append(text);
}

void MString::ClearAppend_Int(int number) {
    Clear();
    Append_Int(number);
}

bool MString::ReplaceSpaceWithNewline() {
    if (Length() < 2 || !IsSpace(units.back())) return false;
    units.back() = u'\n';
    return true;
}

void MString::EndLine() {
    if (!ReplaceSpaceWithNewline()) Append('\n');
}

int MString::IndexOf(char16_t character, int startIndex) const {
    const std::size_t place = units.find(character, std::max(startIndex, 0));
    return place == units.npos ? -1 : static_cast<int>(place);
}

std::u16string MString::SubChar(int startIndex, int endIndex) const {
    if (startIndex < 0 || endIndex < startIndex) failOnIndex(startIndex, Length());
    std::u16string characters(endIndex - startIndex, 0);
    SubChar(startIndex, endIndex, characters);
    return characters;
}

void MString::SubChar(int startIndex, int endIndex, std::span<char16_t> output) const {
    const std::int64_t end = std::min<std::int64_t>({endIndex, Length(), startIndex + std::ssize(output)});
    for (int i = startIndex; i < end; ++i) output[i - startIndex] = (*this)[i];
}

int MString::SubInt(int startIndex, int length) const {
    return LeadingNumberOf(WholeRangeOf(units, startIndex, length));
}

int MString::SubInt(std::string_view text, int startIndex, int length) {
    return MString(text).SubInt(startIndex, length);
}

bool MString::Compare(std::string_view text) const {
    return Contains(0) && text.find('\0') != text.npos && BeforeTerminator(ToString()) == BeforeTerminator(text);
}

bool MString::CompareToUpper(std::string_view text) const { return MString(toUpper(ToString())).Compare(text); }

std::string MString::ToString(int startIndex, int length) const {
    if (startIndex < 0 || length < 0 || length > Length() - startIndex) failOnIndex(startIndex, Length());
    return fromUnits(WholeRangeOf(units, startIndex, length));
}

const std::string& MString::ToString_NoGC() {
    Append(u'\0');
    shown.clear();
    appendText(shown, units.c_str());
    return shown;
}

List<std::string> MString::ParseJsonToList(std::string_view json) {
    const std::size_t open = json.rfind('['), close = json.rfind(']');
    if (open == json.npos || close == json.npos || close < open) return {};
    const std::string_view inside = json.substr(open + 1, close - open - 1);
    return trim(inside).empty() ? List<std::string>() : split(inside, ",");
}

List<MString::CurvePoint> MString::ParseShakeCurve(std::string_view str) {
    std::string digits;
    const auto takeNumber = [&digits](const char* part) {
        const std::optional<float> number = parseFloat(std::exchange(digits, {}));
        if (!number) logWarning("ParseShakeCurve warning: ", part, " is not float! so this curve key would be ignore!");
        return number;
    };

    List<CurvePoint> points;
    std::optional<float> key = 0;
    for (const char c : str) {
        const CurveParseMarkType type = GetCurveType(c);
        if (type == CurveParseMarkType::Number) digits += c;
        if (type == CurveParseMarkType::EndKey) key = takeNumber("key");
        if (type != CurveParseMarkType::EndValue) continue;
        if (const std::optional<float> value = takeNumber("value"); key && value) points.add({*key, *value});
        key = 0;
    }
    return points;
}

MString::CurveParseMarkType MString::GetCurveType(char c) {
    if (c == '(') return CurveParseMarkType::StartKey;
    if (c == ',') return CurveParseMarkType::EndKey;
    if (c == ')') return CurveParseMarkType::EndValue;
    return c == MCalculations::Dot || MCalculations::IsDigitsOnly(c) ? CurveParseMarkType::Number
                                                                     : CurveParseMarkType::None;
}

void MString::RequireRoomFor(std::int64_t added) const {
    if (Length() + added > maxCapacity) failOnIndex(Length() + added, maxCapacity);
}

} // namespace MExtensions
