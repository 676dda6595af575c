#include "engine/core/Format.h"

#include "engine/core/Text.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace engine {

namespace {

constexpr int maxWidth = 200;

/// How many digits a pattern asks for.
struct DigitLayout {
    int wholeDigits = 1;
    int leastDecimals = 0;
    int mostDecimals = 0;
    bool grouped = false;
};

template<class... A> std::string charsOf(A... arguments) {
    char buffer[400];
    return {buffer, std::to_chars(buffer, std::end(buffer), arguments...).ptr};
}

int precisionOf(std::string_view pattern, int fallback) {
    return std::clamp(parseInt(pattern.substr(1)).value_or(fallback), 0, maxWidth);
}

DigitLayout layoutOf(std::string_view pattern) {
    const std::string letter = toUpper(pattern.substr(0, 1));
    if (letter == "D") return {.wholeDigits = std::max(1, precisionOf(pattern, 1))};
    if (letter == "F" || letter == "N") return {1, precisionOf(pattern, 2), precisionOf(pattern, 2), letter == "N"};

    const std::string_view whole = pattern.substr(0, pattern.find('.'));
    const std::string_view decimals = pattern.substr(whole.size());
    const auto count = [](std::string_view text, char c) { return static_cast<int>(std::ranges::count(text, c)); };
    return {count(whole, '0'), count(decimals, '0'), count(decimals, '0') + count(decimals, '#'),
            count(whole, ',') > 0};
}

void addOneToLastDigit(std::string& digits) {
    auto digit = digits.rbegin();
    for (; digit != digits.rend() && *digit == '9'; ++digit) *digit = '0';
    if (digit == digits.rend()) digits.insert(0, 1, '1');
    else ++*digit;
}

// Rounds the decimal text, not the binary number, so that 2.675 becomes 2.68 as its reader expects.
std::string layOut(std::string_view plain, const DigitLayout& layout) {
    const bool negative = plain.starts_with('-');
    plain.remove_prefix(negative);
    const std::size_t point = std::min(plain.find('.'), plain.size());
    std::string digits = replaceAll(plain, ".", "");
    digits.resize(point + layout.mostDecimals + 1, '0');
    const bool roundsUp = digits.back() >= '5';
    digits.pop_back();
    if (roundsUp) addOneToLastDigit(digits);
    const bool isZero = digits.find_first_not_of('0') == digits.npos;

    std::string whole = digits.substr(0, digits.size() - layout.mostDecimals);
    std::string decimals = digits.substr(whole.size());
    while (std::ssize(decimals) > layout.leastDecimals && decimals.back() == '0') decimals.pop_back();
    if (whole == "0") whole.clear();
    whole.insert(0, std::max<std::ptrdiff_t>(0, layout.wholeDigits - std::ssize(whole)), '0');
    if (layout.grouped)
        for (auto at = std::ssize(whole) - 3; at > 0; at -= 3) whole.insert(at, 1, ',');
    return concat(negative && !isZero ? "-" : "", whole, decimals.empty() ? "" : ".", decimals);
}

std::string hexadecimal(std::uint64_t number, std::string_view pattern) {
    std::string digits = charsOf(number, 16);
    digits.insert(0, std::max<std::ptrdiff_t>(0, precisionOf(pattern, 1) - std::ssize(digits)), '0');
    return pattern[0] == 'X' ? toUpper(digits) : digits;
}

/// Fills one place, given without its braces; false when it names no argument.
bool fillPlace(std::string& text, std::string_view place, std::initializer_list<TextArgument> arguments) {
    const std::string_view head = place.substr(0, place.find(':'));
    const std::string_view pattern = place.substr(std::min(head.size() + 1, place.size()));
    const std::size_t comma = head.find(',');
    const int index = parseInt(head.substr(0, comma)).value_or(-1);
    if (index < 0 || index >= std::ssize(arguments)) return false;

    std::string filled;
    arguments.begin()[index].appendTo(filled, pattern);
    const int width =
        comma == head.npos ? 0 : std::clamp(parseInt(head.substr(comma + 1)).value_or(0), -maxWidth, maxWidth);
    const std::string padding(std::max(0, std::abs(width) - unitCount(filled)), ' ');
    text += width < 0 ? filled + padding : padding + filled;
    return true;
}

} // namespace

void TextArgument::appendTo(std::string& text, std::string_view pattern) const {
    if (kind == Kind::text) text += view;
    else if (pattern.empty() || !std::isfinite(real)) text += plainNumber();
    else if (kind == Kind::integer && (pattern[0] == 'x' || pattern[0] == 'X')) text += hexadecimal(whole, pattern);
    else text += layOut(plainNumber(), layoutOf(pattern));
}

std::string TextArgument::plainNumber() const {
    if (kind == Kind::integer) return charsOf(whole);
    if (kind == Kind::single) return charsOf(static_cast<float>(real), std::chars_format::fixed);
    return charsOf(real, std::chars_format::fixed);
}

std::string concatAll(std::initializer_list<TextArgument> arguments) {
    std::string text;
    for (const TextArgument& argument : arguments) argument.appendTo(text);
    return text;
}

std::string formatAll(std::string_view format, std::initializer_list<TextArgument> arguments) {
    std::string text;
    while (!format.empty()) {
        const std::size_t end = format[0] == '{' ? format.find('}') : format.npos;
        std::size_t used = 1;
        if (format.starts_with("{{") || format.starts_with("}}")) text += format[used++];
        else if (end != format.npos && fillPlace(text, format.substr(1, end - 1), arguments)) used = end + 1;
        else text += format[0];
        format.remove_prefix(used);
    }
    return text;
}

} // namespace engine
