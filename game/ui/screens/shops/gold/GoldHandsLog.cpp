#include "game/ui/screens/shops/gold/GoldHandsLog.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"

DESCRIBE(GoldHandsLog, prefab_Gem, prefab_Coin, prefab_Cri, cri_Prefab, child_Prefab)

void GoldHandsLog::SetUI(int gem, int coin, int cri) {
    prefab_Gem->setText(FillText("UI70011", {{"%gem", gem}}));
    prefab_Coin->setText(FillText("UI70012", {{"%coin", coin}}));
    prefab_Cri->setText(FillText("UI70010", {{"%cri", cri}}));
    cri_Prefab->setActive(cri >= 2);
}
