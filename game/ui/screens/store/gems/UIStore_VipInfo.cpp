#include "game/ui/screens/store/gems/UIStore_VipInfo.h"

#include "engine/core/Sorting.h"
#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/model/player/Player.h"
#include "game/model/store/GiftsManager.h"
#include "game/ui/framework/lists/RowPool.h"

DESCRIBE(UIStore_VipLabelInfo, UILabelText, UILabelNum, UILabelNewNum, TransformNewArrow, TransformNew)
DESCRIBE(UIStore_VipInfo, Lb_VipcontentCharge, gridInfo, _UIScrollView)

namespace {

struct Privilege {
    enum Change { gained, grown, kept };

    Change ChangeForPlayer() const { return owned == 0 ? gained : owned < shown ? grown : kept; }

    std::string name, unit;
    int owned, shown;
};

List<Privilege> PrivilegesOf(int level) {
    List<Privilege> privileges;
    for (const std::string& label : TheTables().mVIPTable.GetLabelList()) {
        const int shown = Player::GetVIPService(level, label);
        if (label == "Charge" || shown == Player::GetVIPService(0, label)) continue;
        const std::string unit = TheTables().mVipUnitTable.Row(label).Get("UnitCode", "");
        privileges.add({Translations::text("VIP" + label), unit.empty() ? "" : Translations::text(unit),
                        Player::GetVIPService(ThePlayer().VIP(), label), shown});
    }
    return privileges;
}

} // namespace

void UIStore_VipLabelInfo::InitContent(int value, const std::string& name, const std::string& unit) {
    UILabelText->setText(name);
    UILabelNum->setText("");
    UILabelNewNum->setText(unit.empty() ? "" : concat(value, unit));
    TransformNewArrow->setActive(false);
    TransformNew->setActive(false);
}

void UIStore_VipLabelInfo::InitNewContent(int oldValue, int newValue, const std::string& name,
                                          const std::string& unit) {
    InitContent(newValue, concat("[8FE388]", name, "[-]"), unit);
    UILabelNum->setText(unit.empty() ? "" : concat(oldValue, unit));
    TransformNewArrow->setActive(!unit.empty());
    TransformNew->setActive(oldValue == 0);
}

void UIStore_VipInfo::whenStarted() { GiftsManager::MarkPrivilegesSeen(); }

void UIStore_VipInfo::SettingUINew(int level) {
    Lb_VipcontentCharge->setText(FillText("VIPCharge", {{"%number", Player::GetVIPService(level, "Charge")}}));
    List<Privilege> privileges = PrivilegesOf(level);
    const bool isHigherVIP = level > ThePlayer().VIP();
    if (isHigherVIP)
        sortStably(privileges, [](const auto& a, const auto& b) { return a.ChangeForPlayer() < b.ChangeForPlayer(); });
    gridInfo->Show<UIStore_VipLabelInfo>(privileges.size(), [&](UIStore_VipLabelInfo& row, int i) {
        const auto& [name, unit, owned, shown] = privileges[i];
        if (isHigherVIP) row.InitNewContent(owned, shown, name, unit);
        else row.InitContent(shown, name, unit);
    });
    _UIScrollView->scrollToStart();
}
