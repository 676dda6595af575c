#include "game/ui/screens/chat/TalkTexts.h"

#include "engine/widgets/text/Translations.h"
#include "game/assets/localization/FillText.h"
#include "game/assets/localization/RoughDuration.h"
#include "game/data/CommonData.h"
#include "game/foundation/text/WithoutMarkup.h"
#include "game/model/items/Item.h"
#include "game/model/messages/TalkData.h"
#include "game/session/ServerClock.h"
#include "game/ui/screens/guild/souls/SoulGift.h"

namespace TalkTexts {

namespace {

std::string OpenRequest(const TalkData& request) {
    const Ref<Item> soul = make<Item>(request.Gift);
    return formatText("{0}{1}[-] ({2})", FillText("UI20827", {{"%name", ""}}), soul->Name, SoulGift::OwnedText(*soul));
}

/// The server's own lines may bring colours.
std::string Marked(const TalkData& entry, const std::string& text) {
    return entry.Type == TalkData::post || entry.IsSystemLine() ? text : WithoutMarkup(text);
}

std::string Content(const TalkData& entry) {
    if (entry.Type == TalkData::soulRequest) return entry.IsOpenRequest() ? OpenRequest(entry) : Served(entry, "");
    return Marked(entry, entry.TalkText);
}

std::string Filtered(const TalkData& entry, const std::string& line) {
    return entry.IsSystemLine() ? line : TheTables().CheckBanText(line);
}

} // namespace

std::string WindowLine(const TalkData& entry) {
    const std::string channel = Translations::text(entry.IsGuildTag ? "UI20860" : "UI20859");
    const std::string content = FillText("UI20861", {{"%t", trim(Content(entry))}});
    // The blank in the middle doesn't break the line.
    const std::string time = entry.TalkTime.toLocal().format("MM/dd\u00A0HH:mm:ss");
    return Filtered(entry, formatText("{0}{1}:{2}\t({3})", channel, Marked(entry, entry.Name), content, time));
}

std::string TickerLine(const TalkData& entry) {
    const std::string said = concat(Marked(entry, entry.Name), ": ", trim(Content(entry)));
    return Filtered(entry, FillText(entry.IsGuildTag ? "UI20863" : "UI20862", {{"%t", said}}));
}

std::string Elapsed(DateTime utc) {
    const TimeSpan span = ServerClock::ServerUtcTime() - utc;
    return RoughTimeAgo(span.wholeSeconds());
}

std::string Served(const TalkData& request, std::string_view asker) {
    return FillText("UI20846", {{"%mainplayer", WithoutMarkup(asker)},
                                {"%giveplayer", WithoutMarkup(request.GiveChipName)},
                                {"%item", make<Item>(request.Gift)->Name}});
}

} // namespace TalkTexts
