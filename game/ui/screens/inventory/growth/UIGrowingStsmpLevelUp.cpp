#include "game/ui/screens/inventory/growth/UIGrowingStsmpLevelUp.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/model/player/growth/GrowingStampRecord.h"

DESCRIBE(UIGrowingStsmpLevelUp, oldSP, newSP, oldLvLb, newLvLb, oldLb, newLb, Btn, ("private"), onOK)

namespace {

void showStampAt(int id, int level, Sprite& icon, Label& levelLabel, Label& honourLabel) {
    icon.setSprite(GrowingStampRecord::getIconName(id, level));
    levelLabel.setText(concat(level));
    honourLabel.setText(UIGrowingStsmpLevelUp::HonourText(id, level));
}

} // namespace

std::string UIGrowingStsmpLevelUp::HonourText(int id, int level) {
    const int honour = GrowingStampRecord::StampAllPower({{id, make<GrowingStamp>(id, level)}});
    return FillText("StampHonour", {{"%honour", honour}});
}

void UIGrowingStsmpLevelUp::Initialize() {
    Btn->onClick += {this, &CUIWindow::OnClose};
    onClose += {this, [this] { onOK.callIfSet(); }};
}

void UIGrowingStsmpLevelUp::Init(int id, int oldLevel, int newLevel) {
    showStampAt(id, oldLevel, *oldSP, *oldLvLb, *oldLb);
    showStampAt(id, newLevel, *newSP, *newLvLb, *newLb);
}
