#include "game/ui/screens/guild/joining/UIGuildList.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/model/guild/GuildManager.h"
#include "game/model/guild/GuildMembership.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerProfile.h"
#include "game/session/ServerClock.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/screens/guild/GuildWidgets.h"

DESCRIBE(UIGuildList, isSearchResult, Crest, Name, Notice, Members, LevelLimit, JoinText, JoinBtn, ("private"),
         _changestate, _open, m_guild)
DESCRIBE(UIGuildInformation, Icon, Name, Notice, Members, LevelLimit, JoinText, JoinBtn, ("private"), window, guildid)

void UIGuildList::SetUI(const Ref<Guild>& guild, bool hasApplied) {
    struct Look {
        const char *text, *sprite;
    };
    constexpr Look byJoinMode[] = {
        {"UI20615", "ID_button_p01"}, {"UI20616", "ID_button_p03b"}, {"UI20638", "ID_button_p02"}};
    const Look look = hasApplied ? Look{"UI20723", "ID_button_p03a"}
                                 : byJoinMode[std::clamp<int>(guild->whocanjoin, Guild::everybody, Guild::nobody)];
    m_guild = guild;
    Crest->Show(guild->guildicon, guild->guildrank);
    Name->setText(guild->guildname);
    Notice->setText(guild->post);
    Members->setText(FillText("UI20640", {{"%number", guild->membercount}}));
    LevelLimit->setText(concat(Translations::text("UI20643"), guild->level));
    JoinText->setText(Translations::text(look.text));
    JoinBtn->setNormalSprite(look.sprite);
    JoinBtn->setUsable(!hasApplied);
    JoinBtn->onClick.set({this, &UIGuildList::Join});
}

bool UIGuildList::CheckTime(int guildID) {
    const std::optional<TimeSpan> wait =
        TheGuild().GuildInfor->WaitToJoin(guildID == The<PlayerProfile>().OldGuildID(), ServerClock::ServerUtcTime());
    if (wait) GuildMembership::ShowWaitTime(*wait);
    return wait.has_value();
}

void UIGuildList::Join() {
    const int id = m_guild->guildid;
    if (CheckTime(id)) return;
    if (ThePlayer().Level() < m_guild->level) return TheWindows().ShowAlertKey("UI20691");
    GuildMembership::Join(isSearchResult ? Value(concat(id)) : Value(id), _changestate,
                          object().getAbove<CUIWindow>()->WhileConnecting(_open));
}

void UIGuildInformation::setting(int id, const std::string& memberCount, const std::string& notice,
                                 const std::string& name, const std::string& level, const std::string& buttonText,
                                 std::string_view iconSprite) {
    guildid = id;
    Members->setText(memberCount + "/50");
    Notice->setText(notice);
    Name->setText(name);
    LevelLimit->setText(Translations::text("UI20643") + level);
    JoinText->setText(buttonText);
    Icon->setSprite(iconSprite);
}

void UIGuildInformation::whenStarted() {
    JoinBtn->onClick +=
        {this, [this] { GuildMembership::Join(guildid, {}, {this, &UIGuildInformation::CloseWindow}); }};
}

void UIGuildInformation::CloseWindow() {
    if (window) window->OnClose();
}
