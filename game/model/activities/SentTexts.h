#pragma once
#include "game/foundation/Engine.h"

class CJsonValue;

/// The titles and descriptions of activities. The server sends the words themselves, or the key of a text.
namespace SentTexts {

std::string Of(const CJsonValue& entry, std::string_view member);
/// Picks among members such as "Tip-US" and "Tip-CN". Nothing for a language that the server doesn't speak.
std::optional<std::string> InPlayersLanguage(const CJsonValue& entry, std::string_view member);

} // namespace SentTexts
