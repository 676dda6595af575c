#include "game/assets/localization/FillText.h"

#include "engine/widgets/text/Translations.h"

std::string FillText(std::string_view key, std::initializer_list<Placeholder> placeholders) {
    const std::string text = Translations::text(key);
    std::string filled;
    for (std::string_view rest = text; !rest.empty();) {
        const Placeholder* found = nullptr;
        for (const Placeholder& each : placeholders)
            if (rest.starts_with(each.name) && each.name.size() > (found ? found->name.size() : 0)) found = &each;
        if (found) found->value.appendTo(filled);
        else filled += rest.front();
        rest.remove_prefix(found ? found->name.size() : 1);
    }
    return filled;
}

std::string NumberedText(int number) { return number == 0 ? "" : Translations::text(concat("UI", number)); }
