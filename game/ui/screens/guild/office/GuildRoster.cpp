#include "game/ui/screens/guild/office/GuildRoster.h"

#include "engine/core/Sorting.h"
#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/model/guild/GuildManager.h"
#include "game/model/guild/GuildOffice.h"
#include "game/model/player/Player.h"
#include "game/session/Prompts.h"
#include "game/session/ServerClock.h"
#include "game/ui/framework/lists/EntryList.h"
#include "game/ui/screens/guild/GuildWidgets.h"
#include "game/ui/screens/rankings/PlayerPlate.h"

DESCRIBE(UIGuildMangerList, _main_Btn, Plate, _state, _yesterday_Active, _last_Online)
DESCRIBE(GuildRoster, window, _manager_grid, _manager_Member_Text, SortButtons, _manager_Manager_UI, Chosen, ChosenPost,
         _manager_Creater_Btn, _manager_Cadre_Btn, _manager_Cancel_Btn, _manager_Kick_Btn, _manager_Manager_Close_Btn,
         ("private"), m_column, m_isAscending)

namespace {

std::int64_t ValueIn(GuildRoster::Column column, const GuildMember& member) {
    if (column == GuildRoster::Column::lastOnline) return member.alivetime.ticks();
    return column == GuildRoster::Column::activity ? member.active : member.instancecount;
}

std::string LastOnlineText(DateTime utc) {
    const int days = (ServerClock::ServerUtcTime() - utc).days();
    return days < 1 ? FillText("UI20681", {{"%time", utc.toLocal().format("HH:mm")}})
                    : FillText("UI20221", {{"%t", days}});
}

} // namespace

void UIGuildMangerList::Setting(const GuildMember& member, bool showsBattles, const Action& setmember) {
    Plate->ShowMember(member.account);
    _state->setText(GuildTexts::Post(member.state));
    _last_Online->setText(LastOnlineText(member.alivetime));
    _yesterday_Active->setText(showsBattles ? FillText("UI20791", {{"%number", member.instancecount}})
                                            : FillText("UI20680", {{"%point", member.active}}));
    _main_Btn->setUsable(member.account != ThePlayer().AccountID() && member.state != GuildMember::leaderPost);
    _main_Btn->onClick.set(setmember);
}

void GuildRoster::whenCreated() {
    for (int column = 0; column < SortButtons.size(); ++column)
        SortButtons[column]->onClick += {this, [this, column] { SortBy(static_cast<Column>(column)); }};
    _manager_Manager_Close_Btn->onClick += {this, &GuildRoster::HideOverlay};
    TheGuild().onMembersChanged += {this, &GuildRoster::ShowMembers};
}

void GuildRoster::SortBy(Column column) {
    m_isAscending = column == m_column && !m_isAscending;
    m_column = column;
    ShowMembers();
}

void GuildRoster::ShowMembers() {
    if (!isRunning()) return;
    List<GuildMember> members = TheGuild().GuildMemberList;
    GuildMember::SortByPost(members);
    if (m_column != Column::none)
        sortStably(members, [this](const GuildMember& a, const GuildMember& b) {
            return m_isAscending ? ValueIn(m_column, a) < ValueIn(m_column, b)
                                 : ValueIn(m_column, a) > ValueIn(m_column, b);
        });
    _manager_grid->Show<UIGuildMangerList>(members, [this](auto& row, const GuildMember& member) {
        row.Setting(member, m_column == Column::battles, {this, [this, member] { SettingManager(member); }});
    });
    _manager_Member_Text->setText(GuildTexts::MemberCount());
    SetTitleButton();
    HideOverlay();
}

void GuildRoster::SetTitleButton() {
    constexpr const char* captions[] = {"UI20683", "UI20684", "UI20685"};
    for (int column = 0; column < SortButtons.size(); ++column) {
        const char* arrow = static_cast<Column>(column) != m_column ? "" : m_isAscending ? "↑" : "↓";
        SortButtons[column]->object().getBelow<Label>()->setText(Translations::text(captions[column]) + arrow);
    }
}

void GuildRoster::SettingManager(const GuildMember& member) {
    const std::int64_t account = member.account;
    _manager_Manager_UI->setActive(true);
    Chosen->ShowMember(account);
    ChosenPost->setText(GuildTexts::Post(member.state));
    _manager_Cadre_Btn->object().setActive(member.state == GuildMember::ordinaryPost);
    _manager_Cancel_Btn->object().setActive(member.state == GuildMember::officerPost);
    for (const Ref<Button>& leadersOwn : {_manager_Creater_Btn, _manager_Cadre_Btn, _manager_Cancel_Btn})
        leadersOwn->setUsable(TheGuild().FindState() == GuildMember::leaderPost);

    const auto appoint = [this, account](int post) -> Callback<void(const Completion&)> {
        return {this, [account, post](const Completion& done) { GuildOffice::SetPost(account, post, done); }};
    };
    Offer(*_manager_Cadre_Btn, "UI20797", appoint(GuildMember::officerPost));
    Offer(*_manager_Cancel_Btn, "UI20798", appoint(GuildMember::ordinaryPost));
    Offer(*_manager_Creater_Btn, "UI20677",
          {this, [account](const auto& done) { GuildOffice::HandOver(account, done); }});
    Offer(*_manager_Kick_Btn, "UI20796", {this, [account](const auto& done) { GuildOffice::Kick(account, done); }});
}

void GuildRoster::Offer(Button& button, std::string_view questionKey, Callback<void(const Completion&)> send) {
    const Action onYes{this, [this, send] { send(window->WhileConnecting()); }};
    button.onClick.set({this, [question = Translations::text(questionKey), onYes] { Ask(question, onYes); }});
}

bool GuildRoster::HideOverlay() {
    const bool wasShown = _manager_Manager_UI->isSwitchedOn();
    _manager_Manager_UI->setActive(false);
    return wasShown;
}
