#pragma once
#include "game/foundation/time/DateTime.h"

class TalkData;

/// The chat's entries as lines of text. What players have written shows as it was typed, but for banned words.
namespace TalkTexts {

/// With the channel, the sender and the time.
std::string WindowLine(const TalkData& entry);
/// Without the time.
std::string TickerLine(const TalkData& entry);

/// How long ago that was, in its largest unit.
std::string Elapsed(DateTime utc);
/// Who has given what to whom.
std::string Served(const TalkData& request, std::string_view asker);

} // namespace TalkTexts
