#include "game/ui/screens/quests/LiveWindow.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/RoughDuration.h"
#include "game/session/Main.h"
#include "game/ui/framework/CUIManager.h"

DESCRIBE(LiveWindow, ("private"), m_isStale, m_second)

void LiveWindow::Show() {
    CUIWindow::Show();
    Redraw();
}

void LiveWindow::Redraw() {
    if (!isDestroyed() && !Closing() && !IsHidden()) RefreshUI();
}

std::string LiveWindow::RoughTimeText(TimeSpan left) {
    return left.wholeSeconds() >= 1 ? RoughTimeLeft(left.wholeSeconds()) : Translations::text("UI530001");
}

void LiveWindow::update() {
    if (std::exchange(m_isStale, false)) Redraw();
    const std::int64_t second = truncateToInt64(Clocks::server());
    if (std::exchange(m_second, second) == second || Closing() || IsHidden()) return;
    updateTime();
}
