#include "game/net/CJsonHelper.h"

namespace {

struct JsonLayouter {
    std::string_view indentString;
    int depth;
    std::string out = {};

    void Write(const Value& value, int level) {
        if (value.isList()) WriteAll('[', value.list(), ']', level + 1);
        else if (value.isMap()) WriteAll('{', value.map(), '}', level + 1);
        else out += toJson(value);
    }

    void Write(const ValueMap::Entry& member, int level) {
        out += toJson(member.key) + (level < depth ? ": " : ":");
        Write(member.value, level);
    }

    template<class Range> void WriteAll(char opening, const Range& items, char closing, int level) {
        const bool breaksLines = level < depth;
        out += opening;
        for (const auto& item : items) {
            if (&item != items.begin()) out += breaksLines ? "," : ", ";
            if (breaksLines) AppendIndent_(level);
            Write(item, level);
        }
        if (breaksLines && !items.empty()) AppendIndent_(level - 1);
        out += closing;
    }

    void AppendIndent_(int count) {
        out += '\n';
        for (int i = 0; i < count; ++i) out += indentString;
    }
};

} // namespace

std::string CJsonHelper::FormatJson(std::string_view str, std::string_view indentString, int depth) {
    const Result<Value> parsed = parseJson(str);
    if (!parsed) return std::string(str);
    JsonLayouter layouter{indentString, depth};
    layouter.Write(*parsed, 0);
    return layouter.out;
}
