#pragma once
#include "game/foundation/Engine.h"

namespace MExtensions {

/// Builds texts that change in every frame, such as the HUD's numbers, without allocating.
///
///     score.ClearAppend("x ");
///     score.Append_Int(combo);
///     label->setText(score.ToString_NoGC());
///
/// Lengths and positions count 16-bit units. An append past the maximum capacity raises a `Fault` and changes nothing.
class MString {
public:
    enum class CurveParseMarkType { None = -1, StartKey, EndKey, EndValue, Number, Count };

    struct CurvePoint {
        float key = 0, value = 0;
        friend bool operator==(CurvePoint, CurvePoint) = default;
    };

    MString() : MString(0, 128) {}
    explicit MString(int capacity, int maxCapacity = INT32_MAX);
    explicit MString(std::string_view value, int capacity = 0) : MString(capacity) { Append(value); }
    MString(std::string_view value, int startIndex, int length, int capacity) : MString(capacity) {
        AppendSubString(value, startIndex, length);
    }

    int Capacity() const { return std::min(static_cast<int>(units.capacity()), maxCapacity); }
    int MaxCapacity() const { return maxCapacity; }
    int Length() const { return static_cast<int>(units.size()); }
    /// Cuts, or pads with NUL.
    void SetLength(int length);
    /// Also true when the content begins with NUL.
    bool IsEmpty() const { return units.empty() || units[0] == 0; }
    char16_t& operator[](int index);
    char16_t operator[](int index) const { return const_cast<MString&>(*this)[index]; }

    // Building

    void Clear() { units.clear(); }
    void Append(std::string_view text);
    void Append(std::u16string_view characters);
    void Append(const MString& other) { Append(other.units); }
    void Append(char character) { Append(std::string_view(&character, 1)); }
    void Append(char16_t character) { Append(std::u16string_view(&character, 1)); }
    void Append(int number) { Append_Int(number); }
    void Append(float number) { Append(concat(number)); }
    void Append_Int(int number);
    /// Nothing unless the source has the whole range.
    void AppendSubString(std::string_view source, int strStartIndex, int length);
    void AppendSubString(const MString& source, int strStartIndex, int length);
    /// Allocates.
    template<class... A> void AppendFormat(std::string_view format, const A&... arguments) {
        Append(formatText(format, arguments...));
    }
    void ClearAppend(std::string_view text);
    void ClearAppend_Int(int number);

    /// The blank, and the thin, hair and zero-width spaces.
    static bool IsSpace(char16_t ch) { return ch == u' ' || (ch >= 0x2009 && ch <= 0x200B); }
    /// Turns a closing space into a line feed, unless it is all there is; says whether it did.
    bool ReplaceSpaceWithNewline();
    /// The same, or else appends a line feed.
    void EndLine();

    // Reading

    bool Contains(char16_t character) const { return IndexOf(character) >= 0; }
    /// -1 when there is none.
    int IndexOf(char16_t character, int startIndex = 0) const;
    /// Up to but without `endIndex`; NUL where the content has ended.
    std::u16string SubChar(int startIndex, int endIndex) const;
    void SubChar(int startIndex, int endIndex, std::span<char16_t> output) const;
    /// The digits at the front of a range, as a number without a sign; 0 unless the whole range is there.
    int SubInt(int startIndex, int length) const;
    static int SubInt(std::string_view text, int startIndex, int length);
    int ToInt() const { return SubInt(0, Length()); }
    /// True only when both are alike up to a NUL that both have.
    bool Compare(std::string_view text) const;
    /// The same for the content in upper case.
    bool CompareToUpper(std::string_view text) const;

    std::string ToString() const { return fromUnits(units); }
    std::string ToString(int startIndex, int length) const;
    /// Ends the content with a NUL, for which there must be room, and answers what stands before the first NUL.
    /// The text is the builder's own and changes with the next call. Clear the builder before building anew.
    const std::string& ToString_NoGC();

    // Settings

    /// The items of "[a,b,c]" as they stand, blanks and quotes included; none without both brackets.
    static List<std::string> ParseJsonToList(std::string_view json);
    /// The points of "(0,1)(0.5,0.25)". Signs are skipped; a point that isn't numbers is left out with a warning.
    static List<CurvePoint> ParseShakeCurve(std::string_view str);
    static CurveParseMarkType GetCurveType(char c);

private:
    void RequireRoomFor(std::int64_t added) const;

    std::u16string units;
    std::string shown;
    int maxCapacity;
};

} // namespace MExtensions
