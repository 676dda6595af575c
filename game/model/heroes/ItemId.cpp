#include "game/model/heroes/ItemId.h"

void ItemId::Read(std::string_view text) {
    tableID = 0;
    if (text.find_first_not_of("0123456789") != text.npos) return logErrorOnce("\"", text, "\" is no item id.");

    tableID = parseInt(text.substr(0, tableLength)).value_or(0);
    std::size_t position = tableLength;
    for (int* field : {&rank, &enhanceLevel, &enhanceExp, &enchantings[0], &enchantings[1], &enchantings[2]}) {
        if (position + 2 <= text.size()) *field = *parseInt(text.substr(position, 2));
        position += 2;
    }
    tail = text.substr(std::min(fullLength, text.size()));
    if (!tail.empty()) lock = tail[0] - '0';
}

std::string ItemId::ToText() const {
    std::string text = formatText("{0:D6}{1:D2}{2:D2}{3:D2}{4:D2}{5:D2}{6:D2}", tableID, rank, enhanceLevel, enhanceExp,
                                  enchantings[0], enchantings[1], enchantings[2]);
    if (!tail.empty()) return concat(text, lock, tail.substr(1));
    return lock != 0 ? concat(text, lock) : text;
}
