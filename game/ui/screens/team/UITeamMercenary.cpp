#include "game/ui/screens/team/UITeamMercenary.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/RoughDuration.h"
#include "game/model/guild/MercenaryManager.h"
#include "game/session/ServerClock.h"
#include "game/ui/screens/heroes/UIHeroIcon.h"
#include "game/ui/screens/team/TeamRules.h"

DESCRIBE(UITeamMercenary, _icon, _use, _limit, _name, _coin, _use_text, powerObject, coinObject, ("private"),
         _thisaccount, _thishero, _choice)

void UITeamMercenary::Setting(const GuildMercenary& mercenary, bool limit, TeamPurpose purpose,
                              const Action& onChoice) {
    const bool isFree = purpose == TeamPurpose::ARAMGuild;
    _thisaccount = mercenary.m_iAccountID;
    _thishero = mercenary.HeroID();
    _choice = onChoice;
    _icon->SetMercenary(true);
    _icon->Init(mercenary.m_Hero, {this, &UITeamMercenary::HeroClick}, UIHeroIcon::Type::eNormal);
    _name->setText(mercenary.m_Name);
    _coin->setText(concat(isFree ? mercenary.m_power : mercenary.Fee()));
    powerObject->setActive(isFree);
    coinObject->setActive(!isFree);

    _limit->setActive(limit);
    _use_text->setText(Translations::text("UI20112"));
    _use->setActive(!limit && !isFree && !TeamRules::IsExpedition(purpose) &&
                    mercenary.m_State == GuildMercenary::used);
    if (!limit && isFree) SetTimer(mercenary.m_EndTime);
}

void UITeamMercenary::SetTimer(DateTime delTime) {
    const std::int64_t secondsLeft = (delTime - ServerClock::ServerTime()).wholeSeconds();
    _use->setActive(secondsLeft >= 1);
    if (secondsLeft >= 1) _use_text->setText(RoughTimeLeft(secondsLeft));
}

void UITeamMercenary::Select() { _icon->SetType(UIHeroIcon::Type::eSelect); }

void UITeamMercenary::CancelSelect() { _icon->SetType(UIHeroIcon::Type::eNormal); }

void UITeamMercenary::SetSelectText(std::string text) { _icon->SetSelectText(std::move(text)); }

void UITeamMercenary::HeroClick() {
    if (!_use->isActive() && !_limit->isActive()) Action(_choice).callIfSet();
}
