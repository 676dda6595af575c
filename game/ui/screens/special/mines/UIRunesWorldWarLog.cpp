#include "game/ui/screens/special/mines/UIRunesWorldWarLog.h"

#include "game/assets/localization/FillText.h"
#include "game/model/player/Player.h"
#include "game/model/special/MineManager.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/lists/EntryList.h"

DESCRIBE(UIRunesWorldLogSlot)
DESCRIBE(UIRunesWorldWarLog, Fights)
DESCRIBE(UIRunesWorldWarExplan, single, world)

void UIRunesWorldLogSlot::Init(const MineLog& fight) { Show(fight, FillText("MineNumber", {{"%num", fight.Index}})); }

void UIRunesWorldWarLog::Initialize() {
    Fights->Show<UIRunesWorldLogSlot>(ThePlayer().mineManager->m_MineLogList,
                                      [](UIRunesWorldLogSlot& row, const Ref<MineLog>& fight) { row.Init(*fight); });
}

void UIRunesWorldWarExplan::Open(bool onWorldPage) {
    const auto rules = TheWindows().ShowWindow<UIRunesWorldWarExplan>(ShowWindowParam::ePage);
    if (!rules) return;
    rules->single->setActive(!onWorldPage);
    rules->world->setActive(onWorldPage);
}
