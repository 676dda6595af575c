#include "game/data/table/Cells.h"

List<std::string> SplitCells(std::string_view line, char separator) {
    List<std::string> cells;
    const char* const end = line.data() + line.size();
    const char* start = line.data();
    bool hasBlanks = false;

    const auto addUnquoted = [&](const char* stop) {
        if (start == stop) return;
        std::string& cell = cells.add(std::string(start, stop - start));
        if (hasBlanks) std::erase(cell, ' ');
        if (cell.empty()) cells.removeLast();
    };

    for (const char* at = start; at < end; ++at) {
        if (*at == '"' || *at == '\'') {
            const char* closing = at + 1;
            while (closing < end && *closing != *at) ++closing;
            cells.add(std::string(at + 1, closing - at - 1));
            if (closing == end) return cells;
            at = closing;
        } else if (*at == separator) {
            addUnquoted(at);
        } else {
            hasBlanks |= *at == ' ';
            continue;
        }
        start = at + 1;
        hasBlanks = false;
    }
    addUnquoted(end);
    return cells;
}

template<> std::optional<int> ConvertCell(std::string_view cell) { return parseInt(cell); }

template<> std::optional<unsigned> ConvertCell(std::string_view cell) {
    const std::optional<std::int64_t> number = parseInteger(cell);
    if (!number || *number < 0 || *number > UINT32_MAX) return std::nullopt;
    return static_cast<unsigned>(*number);
}

template<> std::optional<std::int64_t> ConvertCell(std::string_view cell) { return parseInteger(cell); }

template<> std::optional<float> ConvertCell(std::string_view cell) {
    const std::size_t lastComma = cell.rfind(',');
    const bool groupsThousands = lastComma != cell.npos && cell.find_first_of("0123456789") < cell.find(',') &&
                                 cell.find_first_of(".eE") > lastComma;
    const std::optional<float> number = groupsThousands ? parseFloat(replaceAll(cell, ",", "")) : parseFloat(cell);
    return number && std::isfinite(*number) ? number : std::nullopt;
}

template<> std::optional<std::string> ConvertCell(std::string_view cell) { return std::string(cell); }
