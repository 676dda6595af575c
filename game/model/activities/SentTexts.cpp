#include "game/model/activities/SentTexts.h"

#include "engine/widgets/text/Translations.h"
#include "game/net/CJsonValue.h"

std::string SentTexts::Of(const CJsonValue& entry, std::string_view member) {
    return Translations::textOrItself(entry.Get(member, ""));
}

std::optional<std::string> SentTexts::InPlayersLanguage(const CJsonValue& entry, std::string_view member) {
    constexpr std::pair<std::string_view, std::string_view> suffixes[] = {
        {"zh-TW", "-TW"}, {"zh-CN", "-CN"}, {"en-US", "-US"}, {"ko-KR", "-KR"}, {"ja", "-JP"}};
    for (const auto& [language, suffix] : suffixes)
        if (language == Translations::language()) return Of(entry, concat(member, suffix));
    return std::nullopt;
}
