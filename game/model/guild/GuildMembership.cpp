#include "game/model/guild/GuildMembership.h"

#include "engine/widgets/text/Translations.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/foundation/time/ClockText.h"
#include "game/model/guild/GuildManager.h"
#include "game/model/guild/GuildRequest.h"
#include "game/model/player/Player.h"
#include "game/model/player/money/PlayerWallet.h"
#include "game/session/Prompts.h"

namespace GuildMembership {

namespace {

/// The reply is the guild, followed by its members.
void ReadNewGuild(const CJsonValue& reply) {
    TheGuild().SetGuild(make<Guild>(reply.Child(0)), GuildMember::ReadAll(reply, 1));
    GuildManager::CheckTalkHint();
    TheGuild().GetGuildInstanceList(GuildManager::RefreshBadges);
}

/// The reply carries no balances.
void ReadFoundedGuild(const CJsonValue& reply) {
    The<PlayerWallet>().SpendGems(TheTables().GetSettingInt("GuildCreateCost"));
    ThePlayer().fnUpdateUI();
    ReadNewGuild(reply);
}

/// The server may leave out how long it is.
void ShowServersWait(const CJsonValue& reply) {
    const CJsonValue refusal = reply.Child(0);
    if (refusal.Contains("Time")) ShowWaitTime(TimeSpan::fromSeconds(refusal.Get<int>("Time")));
}

} // namespace

void Create(const std::string& name, const std::string& icon, const Completion& done) {
    GuildRequest("guild/createguild", ValueMap{{"name", name}, {"icon", icon}})
        .StateIsGuildID()
        .Tells("Have In", "UI20817")
        .Alerts("Name Error", "UI30020")
        .Alerts("Name Same", "UI580001")
        .On("Time Limit", ShowServersWait)
        .Send(ReadFoundedGuild, done);
}

void Join(const Value& guild, const Action& onApplied, const Completion& done) {
    const auto noteApplication = [onApplied](const CJsonValue&) {
        Tell(Translations::text("UI20650"));
        onApplied.callIfSet();
    };
    GuildRequest("guild/joinguild", ValueMap{{"guild", guild}})
        .StateIsGuildID()
        .On("Should Wait", {nullptr, noteApplication})
        .On("Time Limit", ShowServersWait)
        .Alerts("Too Many", "UI20651")
        .Alerts("Can Not Join", "UI20638")
        .Alerts("Level Limit", "UI20691")
        .Tells("Guild Not Have", "UI20816")
        .Tells("Have In", "UI20817")
        .Tells("Error", "UI20652")
        .Send(ReadNewGuild, done);
}

void Leave(const Completion& done) {
    GuildRequest("guild/exitguild")
        .Tells("Leader", "GuildLeaderStays")
        .Send([](const CJsonValue&) { TheGuild().NotInGuild(); }, done);
}

void Disband(const Completion& done) {
    GuildRequest("guild/deleteguild")
        .LosesPostOn("Power Error")
        .Send([](const CJsonValue&) { TheGuild().DeleteGuild(); }, done);
}

void ShowWaitTime(TimeSpan wait) {
    const std::string clock = ClockText(wait.wholeSeconds());
    Alert(wait.days() < 1 ? FillText("UI20692", {{"%time", clock}})
                          : FillText("UI20693", {{"%day", wait.days()}, {"%time", clock}}));
}

} // namespace GuildMembership
