#include "game/ui/screens/guild/office/UIGuildJoin.h"

#include "engine/widgets/Widgets.h"
#include "game/model/guild/GuildManager.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/lists/EntryList.h"
#include "game/ui/screens/rankings/PlayerPlate.h"

DESCRIBE(UIGuildJoinMember, Plate, _sure_Btn, _canel_Btn)
DESCRIBE(UIGuildJoin, _grid, _join_Member_Text, _join_Allcancel_Btn, _peopleMax)

void UIGuildJoinMember::Setting(const GuildMember& applicant, const Action& onAccept, const Action& onRefuse) {
    Plate->Show(applicant.name, applicant.level, applicant.icon);
    _sure_Btn->onClick.set(onAccept);
    _canel_Btn->onClick.set(onRefuse);
}

void UIGuildJoin::Open(const List<GuildMember>& applicants) {
    if (const auto window = TheWindows().ShowWindow<UIGuildJoin>(ShowWindowParam::ePage)) window->SetUI(applicants);
}

void UIGuildJoin::Initialize() {
    const Action showNobody{this, [this] { SetUI({}); }};
    _join_Allcancel_Btn->onClick +=
        {this, [this, showNobody] { GuildOffice::RefuseAllApplicants(WhileConnecting(showNobody)); }};
}

void UIGuildJoin::SetUI(const List<GuildMember>& applicants) {
    using GuildOffice::Verdict;
    const auto answer = [this, applicants](std::int64_t account, Verdict verdict) -> Action {
        return {this, [=, this] {
                    GuildOffice::AnswerApplicant(account, verdict, applicants, {this, &UIGuildJoin::SetUI},
                                                 WhileConnecting());
                }};
    };
    _grid->Show<UIGuildJoinMember>(applicants, [answer](auto& row, const GuildMember& applicant) {
        row.Setting(applicant, answer(applicant.account, Verdict::accept), answer(applicant.account, Verdict::refuse));
    });
    _join_Member_Text->setText(GuildTexts::MemberCount());
    _join_Allcancel_Btn->setUsable(!applicants.empty());
    _peopleMax->setActive(!applicants.empty() && TheGuild().IsFull());
}
