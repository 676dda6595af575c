#pragma once
#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>

namespace engine {

/// One argument of `concat` or `formatText`: a text, a character, a flag, a number or an enumeration's number.
class TextArgument {
public:
    TextArgument(std::string_view text) noexcept : view(text) {}
    TextArgument(const std::string& text) noexcept : view(text) {}
    TextArgument(const char* text) noexcept : view(text) {}
    TextArgument(const char& character) noexcept : view(&character, 1) {}
    template<std::same_as<bool> T> TextArgument(T flag) noexcept : view(flag ? "true" : "false") {}
    template<class T>
        requires(std::is_enum_v<T> || (std::integral<T> && !std::same_as<T, bool> && !std::same_as<T, char>))
    TextArgument(T integer) noexcept : kind(Kind::integer), whole(static_cast<std::int64_t>(integer)) {}
    TextArgument(float number) noexcept : kind(Kind::single), real(number) {}
    TextArgument(double number) noexcept : kind(Kind::number), real(number) {}

    /// Without a pattern a number takes the fewest digits that read back to it.
    void appendTo(std::string& text, std::string_view pattern = {}) const;

private:
    enum class Kind { text, integer, single, number };

    std::string plainNumber() const;

    Kind kind = Kind::text;
    std::string_view view;
    std::int64_t whole = 0;
    double real = 0;
};

std::string concatAll(std::initializer_list<TextArgument> arguments);
std::string formatAll(std::string_view format, std::initializer_list<TextArgument> arguments);

/// The arguments' texts, one after another: `concat("Level ", 12)`.
template<class... A> std::string concat(const A&... arguments) { return concatAll({TextArgument(arguments)...}); }

/// Fills the places `{index}`, `{index,width}` and `{index:pattern}` of a text; `{{` and `}}` stand for braces.
///
/// A negative width pads on the right. Patterns for numbers: `D2` (at least two digits), `X2` and `x2` (hexadecimal),
/// `F1` (one decimal), `N0` (thousands separated), or a picture such as `00`, `0.##` and `#,##0`. Halves round away
/// from zero. A place that can't be filled stays as it is, since formats come from translated texts.
template<class... A> std::string formatText(std::string_view format, const A&... arguments) {
    return formatAll(format, {TextArgument(arguments)...});
}

} // namespace engine
