#include "game/ui/screens/guild/souls/SoulAskButton.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/model/guild/GuildManager.h"
#include "game/session/ServerClock.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/screens/guild/souls/UIGuildBegging.h"

DESCRIBE(SoulAskButton, _main_Btn, Caption, _noty, ("private"), onAsked, onWaitOver, beggingcost, m_shownSeconds)

void SoulAskButton::whenCreated() { _main_Btn->onClick += {this, &SoulAskButton::OpenPicker}; }

void SoulAskButton::update() {
    const TimeSpan wait = ServerClock::UntilUtc(TheGuild().GuildInfor->BeggingTime);
    const int seconds = truncateToInt(wait.wholeSeconds());
    if (seconds == m_shownSeconds) return;
    const bool wasWaiting = std::exchange(m_shownSeconds, seconds) > 0;
    _main_Btn->setUsable(seconds == 0);
    _noty->setActive(seconds == 0);
    Caption->setText(
        seconds == 0
            ? Translations::text("SoulAsk")
            : FillText("UI20826", {{"%hour", wait.hours()}, {"%min", wait.minutes()}, {"%sec", wait.seconds()}}));
    if (wasWaiting && seconds == 0) onWaitOver();
}

void SoulAskButton::OpenPicker() {
    using enum ShowWindowParam;
    if (const auto picker = TheWindows().ShowWindow<UIGuildBegging>(eFullPage))
        picker->SettingUI({this, [this](const ValueList& requests) { onAsked(requests); }}, beggingcost);
}
