#include "game/ui/screens/special/mines/UIRunesWorldWar.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/player/Player.h"
#include "game/model/special/MineManager.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/routing/ScreenLinks.h"
#include "game/ui/screens/special/mines/UIRunesWorldWarLog.h"
#include "game/ui/screens/special/mines/UIRunesWorldWarReward.h"
#include "game/ui/screens/special/mines/WorldMineSlot.h"

DESCRIBE(UIRunesWorldWar, worldMineObject, refreshBtn, topBtn1, topBtn2, topBtn3, ("private"), tooFast)

namespace {

MineManager& TheMines() { return *ThePlayer().mineManager; }

const ScreenPlug worldMinesPlug(ScreenLinks::WorldMines,
                                [](const Action& onLoaded) { TheMines().RefreshMineWorld(onLoaded, false); });

} // namespace

void UIRunesWorldWar::Initialize() {
    for (int slot = 0; slot < worldMineObject.size(); ++slot)
        worldMineObject[slot]->mineButton->onClick += {this, [this, slot] { SetButtonEvent(slot); }};
    refreshBtn->onClick += {this, &UIRunesWorldWar::OnRefreshButton};
    topBtn1->onClick += [] {
        if (const auto yield = TheWindows().ShowWindow<UIRunesWorldWarReward>(ShowWindowParam::ePage))
            yield->initWorld();
    };
    const Action showLog{this, [] { TheWindows().ShowWindow<UIRunesWorldWarLog>(ShowWindowParam::ePage); }};
    topBtn2->onClick += {this, [showLog] { TheMines().GetMineLog(showLog); }};
    topBtn3->onClick += [] { UIRunesWorldWarExplan::Open(true); };
    Init();
}

void UIRunesWorldWar::Init() {
    for (int slot = 0; slot < worldMineObject.size(); ++slot) worldMineObject[slot]->Show(slot + 1);
    const bool ownsAll = TheMines().IsAllWorldMineOwner();
    refreshBtn->setNormalSprite(ownsAll ? "ID_button_p03a" : "ID_button_p01");
    refreshBtn->setUsable(!ownsAll);
}

Completion UIRunesWorldWar::ThenRedraw() {
    const Action redraw{this, &UIRunesWorldWar::Init};
    return {redraw, {this, [redraw](const std::string&) { TheMines().RefreshMineWorld(redraw, false); }}};
}

void UIRunesWorldWar::SetButtonEvent(int slot) {
    using enum WorldMineSlot::MineState;
    const int index = slot + 1;
    const Ref<MineWorld> mine = TheMines().m_MineWorld[index];
    switch (worldMineObject[slot]->state) {
    case eEmpty:
        return HoldingViews::ChooseTeam(Game::UseTeamIndex::WorldMine,
                                        {this, [this, mine] { mine->GetEmptyMine(ThenRedraw()); }});
    case eOther:
        return HoldingViews::ChooseAttackers(*mine,
                                             {this, [this, index] { TheMines().ChallengeMine(index, ThenRedraw()); }});
    case eEnd: return mine->EndMine(ThenRedraw());
    case eRobed: return TheMines().GetRobReward(index, ThenRedraw());
    case eMy: return;
    }
}

void UIRunesWorldWar::OnRefreshButton() {
    if (tooFast) Alert(Translations::text("UI320042"));
    else run(timestop());
}

Routine UIRunesWorldWar::timestop() {
    tooFast = true;
    TheMines().RefreshMineWorld({this, &UIRunesWorldWar::Init}, true);
    co_await seconds(TheTables().GetSettingFloat("MineRefreshTime"));
    tooFast = false;
}
