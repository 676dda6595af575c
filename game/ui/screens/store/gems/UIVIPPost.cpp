#include "game/ui/screens/store/gems/UIVIPPost.h"

#include "engine/assets/Preferences.h"
#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerVip.h"
#include "game/session/Main.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/lists/RowPool.h"

DESCRIBE(UIVIPPost, ChargeBtn, grid, Chargelb, VIPlb, toggle)

namespace {

List<std::string> PrivilegeLinesOf(int level) {
    List<std::string> lines;
    for (const std::string& label : TheTables().mVIPTable.GetLabelList()) {
        const auto valueAt = [&label](int vip) { return Player::GetVIPService(vip, label); };
        const bool everChanges = label != "Charge" && valueAt(0) != valueAt(PlayerVip::MaxVIPLevel());
        if (everChanges && valueAt(level) > 0 && valueAt(level) != valueAt(0))
            lines.add(FillText(concat("VIP", label, "_post"), {{"%value", valueAt(level)}}));
    }
    return lines;
}

} // namespace

void UIVIPPost::Initialize() {
    ChargeBtn->onClick += {this, [] { CUIManager::ShowWindowByType(UIWindowType::Store); }};
    onSubDestroy += {this, &UIVIPPost::RefreshUI};
    RefreshUI();
}

void UIVIPPost::RefreshUI() {
    const int level = std::min(ThePlayer().VIP() + 1, PlayerVip::MaxVIPLevel());
    const int missing = Player::GetVIPService(level, "Charge") - The<PlayerVip>().VIPExp();
    VIPlb->setText(FillText("UI60007", {{"%int", level}}));
    Chargelb->setText(FillText("VIPCharge_post", {{"%value", std::max(missing, 0)}}));
    const List<std::string> lines = PrivilegeLinesOf(level);
    grid->Show<Label>(lines.size(), [&](Label& line, int i) { line.setText(lines[i]); });
}

bool UIVIPPost::OnUndo() {
    Preferences::setInteger("VIPPost_dailyshow" + Main::PlayerUniqueLabel(), toggle->isOn());
    Preferences::save();
    return CUIWindow::OnUndo();
}
