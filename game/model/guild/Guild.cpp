#include "game/model/guild/Guild.h"

#include "engine/core/Sorting.h"
#include "engine/widgets/text/Translations.h"
#include "game/data/CommonData.h"
#include "game/net/CJsonValue.h"
#include "game/session/ServerClock.h"

Guild::Guild(const CJsonValue& guild) {
    ReadInfo(guild);
    ReadTimes(guild);
}

Ref<Guild> Guild::Guildless(const CJsonValue& joinTimes) {
    const Ref<Guild> record = make<Guild>();
    record->guildname = Translations::text("UI20722");
    record->ReadTimes(joinTimes);
    return record;
}

Ref<Guild> Guild::Copy() const {
    const Ref<Guild> copy = make<Guild>(*this);
    copy->canUpdate = false;
    return copy;
}

void Guild::ReadInfo(const CJsonValue& guild) {
    guildid = guild.Get<int>("GuildID");
    guildname = guild.Get("GuildName", "");
    creater = guild.Get<std::int64_t>("Creater");
    guildicon = guild.Get("Pic", "");
    guildrank = guild.Get("Rank", "");
    post = TheTables().CheckBanText(guild.Get("Post", ""));
    postguild = guild.Get<int>("PostGuild");
    level = guild.Get<int>("LimitLv");
    whocanjoin = guild.Get<int>("WhoCanJoin");
    stamina = guild.Get<int>("Stamina");
    membercount = guild.Get<int>("MemberCount");
    giftcount = guild.Get<int>("GiftCount");
    cutline = guild.Get<int>("CutLine");
    giftday = guild.Get<int>("GiftDay");
}

void Guild::ReadTimes(const CJsonValue& times) {
    const auto after = [&times](std::string_view key) { return ServerClock::UtcTimeIn(times.Get<int>(key)); };
    backoldguild = after("OldJoinTime");
    joinguild = after("JoinTime");
    weekguild = after("WeekTime");
    BeggingTime = after("BegTime");
    cheerTime = after("InspireTime");
    guildcount = times.Get<int>("WeekCount");
}

std::optional<TimeSpan> Guild::WaitToJoin(bool isOldGuild, DateTime now) const {
    if (guildcount < 1) return weekguild < now ? std::nullopt : std::optional(weekguild - now);
    if (isOldGuild && backoldguild > now) return backoldguild - now;
    if (joinguild > now) return joinguild - now;
    return std::nullopt;
}

GuildMember GuildMember::Read(const CJsonValue& member) {
    const auto lastSeen = member.Get<std::int64_t>("AliveTime");
    return {.account = member.Get<std::int64_t>("AccountID"),
            .state = member.Get("State", ordinaryPost),
            .level = member.Get<int>("Level"),
            .name = member.Get("Name", ""),
            .icon = member.Get("Icon", ""),
            .active = member.Get<int>("Active"),
            .instancecount = member.Get<int>("InstanceCount"),
            .alivetime = lastSeen > 0 ? ServerClock::ToUtcTime(lastSeen) : ServerClock::ServerUtcTime()};
}

List<GuildMember> GuildMember::ReadAll(const CJsonValue& list, int first) {
    List<GuildMember> members;
    for (int place = first; place < list.GetList().size(); ++place)
        if (list.Child(place).Contains("AccountID")) members.add(Read(list.Child(place)));
    return members;
}

void GuildMember::SortByPost(List<GuildMember>& members) {
    sortStably(members, [](const GuildMember& a, const GuildMember& b) {
        return a.state != b.state ? a.state < b.state : a.level > b.level;
    });
}

List<GuildIconUse> GuildIconUse::ReadAll(const CJsonValue& list) {
    List<GuildIconUse> owned;
    for (const CJsonValue& entry : list.Entries()) owned.add({entry.Get<int>("IconKey"), entry.Get<int>("Type")});
    return owned;
}
