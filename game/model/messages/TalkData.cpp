#include "game/model/messages/TalkData.h"

#include "engine/widgets/text/Translations.h"
#include "game/model/guild/GuildManager.h"
#include "game/model/guild/SocialScreens.h"
#include "game/net/CJsonValue.h"
#include "game/session/ServerClock.h"

TalkData::TalkData(const CJsonValue& entry, Kind type, bool isGuildTag)
    : Type(type), IsGuildTag(isGuildTag), AccountID(entry.Get<std::int64_t>("AccountID")),
      State(isGuildTag ? TheGuild().FindmemberState(AccountID) : GuildMember::ordinaryPost) {
    TalkTime = ServerClock::UtcTimeIn(entry.Get<double>(type == soulRequest ? "BegTime" : "TalkTime"));
    if (type == soulRequest) {
        Name = TheGuild().FindMemberName(AccountID);
        Icon = TheGuild().FindmemberIcon(AccountID);
        Level = TheGuild().FindmemberLevel(AccountID);
        Vip = entry.Get<int>("VIP");
        Gift = entry.Get<int>("Gift");
        GiveChipName = entry.Get("GiveAccountName", "");
        return;
    }
    Name = IsSystemLine() ? Translations::text("UI30011") : entry.Get("Name", "");
    TalkText = IsSystemLine() ? SocialScreens::NoticeText(entry.Get<int>("Text")) : entry.Get("Text", "");
    Icon = entry.Get("Icon", "");
    Level = entry.Get<int>("Level");
    Vip = entry.Get<int>("VipRank");
    WingID = entry.Get<int>("WingID");
}

TalkData::TalkData(std::string title, std::string text, DateTime time)
    : Type(post), TalkTime(time), TalkText(std::move(text)), Name(std::move(title)), State(GuildMember::ordinaryPost) {}

TalkPost::TalkPost(const CJsonValue& post)
    : name(post.Get("Name", "")), content(post.Get("Content", "")),
      start(ServerClock::UtcTimeIn(post.Get<int>("StartTime"))), end(ServerClock::UtcTimeIn(post.Get<int>("EndTime"))),
      intervalMinutes(std::max(post.Get<int>("DuringTime"), 5)), quietFromHour(post.Get<int>("StopStartHour")),
      quietUntilHour(post.Get<int>("StopEndHour")) {}

bool TalkPost::IsQuietAt(int hour) const {
    if (quietFromHour == 0 || quietUntilHour == 0) return false;
    if (quietFromHour <= quietUntilHour) return hour >= quietFromHour && hour < quietUntilHour;
    return hour >= quietFromHour || hour < quietUntilHour;
}

List<DateTime> TalkPost::Appearances(DateTime now, std::optional<DateTime> oldestMessage) const {
    constexpr std::int64_t mostAppearances = 100;
    const DateTime first = std::max(start, oldestMessage.value_or(start));
    if (now > end || first > now) return {};
    const std::int64_t interval = intervalMinutes * TimeSpan::ticksPerMinute;
    const std::int64_t repeats = (now - first).ticks / interval;
    List<DateTime> times;
    for (std::int64_t repeat = std::max<std::int64_t>(0, repeats + 1 - mostAppearances); repeat <= repeats; ++repeat)
        times.add(first + TimeSpan{repeat * interval});
    return times;
}
