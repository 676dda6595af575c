#include "game/ui/screens/guild/mercenaries/UIGuildMercenary.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/model/guild/GuildFavours.h"
#include "game/model/guild/GuildManager.h"
#include "game/model/guild/MercenaryManager.h"
#include "game/model/heroes/Hero.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/rules/Currency.h"
#include "game/rules/GuildRules.h"
#include "game/session/ServerClock.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/lists/EntryList.h"
#include "game/ui/screens/guild/mercenaries/UIGuildMercenaryList.h"
#include "game/ui/screens/heroes/UIHeroIcon.h"
#include "game/ui/screens/heroes/detail/UIHeroData.h"

DESCRIBE(UIGuildMercenymy, _have_Set, _not_Set, _back_Hint, hIcon, _time_text, _coin, _comeBack_Btn, _disPatch_Btn,
         RefreshInformatin, ("private"), _refreshUI, publichero)
DESCRIBE(UIGuildAllMercenary, _heroicon, _playername, Power)
DESCRIBE(UIGuildMercenary, Tabs, Pages, _merceny_Count, _mymerceny_Grid, _guildmerceny_Grid)

namespace {

int LendingSlots() { return ThePlayer().GetVIPService("MercenaryCount"); }

TimeSpan TimeAway(const Mercenary& lent) { return ServerClock::ServerUtcTime() - lent.m_DispatchUTCTime; }

} // namespace

void UIGuildMercenymy::SettingHave(const Ref<Mercenary>& heroInfor) {
    constexpr float secondsPerMinute = 60;
    publichero = heroInfor;
    _not_Set->setActive(false);
    _have_Set->setActive(true);
    hIcon->Init(heroInfor->m_merhero, {}, UIHeroIcon::Type::eNormal);
    _comeBack_Btn->onClick.set({this, &UIGuildMercenymy::Recall});
    RefreshInformatin();
    callRepeatedly("RefreshInformatin", secondsPerMinute, secondsPerMinute);
}

void UIGuildMercenymy::RefreshInformatin() {
    const TimeSpan time = GuildFavours::PaidTimeOf(*publichero);
    _time_text->setText(
        FillText("UI20713", {{"%day", time.days()}, {"%hour", time.hours()}, {"%minute", time.minutes()}}));
    _coin->setText(concat(GuildFavours::EarningsOf(*publichero)));
    _back_Hint->setActive(TimeAway(*publichero).days() >= 1);
}

void UIGuildMercenymy::SettingNotHave(int slot) {
    const auto chooseHero = [this, slot] {
        using enum ShowWindowParam;
        const auto heroes = TheWindows().ShowWindow<UIGuildMercenaryList>(eFullPage);
        if (!heroes) return;
        heroes->_CreateIcon(slot);
        heroes->_addHero = _refreshUI;
    };
    cancelCalls();
    _have_Set->setActive(false);
    _not_Set->setActive(true);
    _disPatch_Btn->onClick.set({this, chooseHero});
}

void UIGuildMercenymy::Recall() {
    if (TimeAway(*publichero).wholeSeconds() < GuildRules::shortestLendingSeconds)
        return TheWindows().ShowAlertKey("UI20718");
    GuildFavours::RecallHero(*publichero, {this, &UIGuildMercenymy::OnRecalled},
                             object().getAbove<CUIWindow>()->WhileConnecting());
}

void UIGuildMercenymy::OnRecalled(int coins) {
    _refreshUI();
    TheWindows().ShowRewardDialog(Translations::text("UI20698"), "", {make<Item>(ItemIds::coin, coins)}, false);
}

void UIGuildAllMercenary::Setting(const GuildMercenary& lent) {
    const Ref<Hero> hero = lent.m_Hero;
    hero->RefreshPower();
    _playername->setText(TheGuild().FindMemberName(lent.m_iAccountID));
    Power->setText(concat(hero->Power()));
    const auto showDetails = [hero, isAnothers = lent.m_iAccountID != ThePlayer().AccountID()] {
        if (const auto details =
                TheWindows().ShowWindow<UIHeroData>(ShowWindowParam::eMask | ShowWindowParam::eHas3DObject))
            details->Init(hero, {}, false, isAnothers, isAnothers);
    };
    _heroicon->Init(hero, {nullptr, showDetails}, UIHeroIcon::Type::eNormal);
}

void UIGuildMercenary::Initialize() {
    for (int page = 0; page < Tabs.size(); ++page)
        Tabs[page]->onChange += {this, [this, page] {
                                     if (Tabs[page]->isOn()) SwitchUI(page);
                                 }};
    SwitchUI(0);
}

void UIGuildMercenary::SwitchUI(int page) {
    for (int each = 0; each < Pages.size(); ++each) Pages[each]->setActive(each == page);
    RefreshUI();
}

void UIGuildMercenary::RefreshUI() {
    _merceny_Count->setText(
        FillText("UI20706", {{"%number", ThePlayer().Mercenarys->MercenaryList.size()}, {"%max", LendingSlots()}}));
    if (_mymerceny_Grid->isRunning()) CreateMyMercenyUI();
    if (_guildmerceny_Grid->isRunning()) CreateAllMercenary();
}

void UIGuildMercenary::CreateMyMercenyUI() {
    const auto fill = [this](SceneObject& place, int slot) {
        UIGuildMercenymy& row = *place.get<UIGuildMercenymy>();
        row._refreshUI = {this, &UIGuildMercenary::RefreshUI};
        if (const Ref<Mercenary> lent = ThePlayer().Mercenarys->MercenaryList.valueOr(slot)) row.SettingHave(lent);
        else row.SettingNotHave(slot);
    };
    _mymerceny_Grid->ShowEntries(LendingSlots(), {this, fill});
}

void UIGuildMercenary::CreateAllMercenary() {
    List<GuildMercenary> lent = ThePlayer().Mercenarys->GuildMercenaryList;
    lent.removeIf([](const GuildMercenary& each) { return !TheGuild().FindMember(each.m_iAccountID); });
    _guildmerceny_Grid->ShowCells<UIGuildAllMercenary>(lent, [](auto& cell, const auto& each) { cell.Setting(each); });
}
