#include "game/ui/screens/inventory/popups/UIItemOnFastSell.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/data/CommonData.h"
#include "game/model/player/Player.h"

DESCRIBE(UIItemOnFastSell, Checks, GO_Level, Title, Label_Title, Label_Level, Label_OK, Btn_left, Btn_right, Btn_OK,
         Btn_Cancel, ("private"), m_fnConfirm, baseselllevel)

namespace {

constexpr int sellLevelStep = 5;

} // namespace

void UIItemOnFastSell::Initialize() {
    const int outgrownLevel = (ThePlayer().Level() / sellLevelStep - 1) * sellLevelStep;
    SetSetting({{true, true, false, false}}, std::max(outgrownLevel, sellLevelStep));
    Btn_left->onClick += {this, [this] { StepLevel(-sellLevelStep); }};
    Btn_right->onClick += {this, [this] { StepLevel(sellLevelStep); }};
    Btn_OK->onClick += {this, &UIItemOnFastSell::Confirm};
    Btn_Cancel->onClick += {this, &CUIWindow::OnClose};
}

void UIItemOnFastSell::SetSetting(const RankChoice& ranks, int level) {
    for (int i = 0; i < RankChoice::count; ++i) Checks[i]->setOn(ranks.isTicked[i]);
    GO_Level->setActive(level >= 0);
    if (level >= 0) SetLevel(level);
}

void UIItemOnFastSell::SetSelectLabel() {
    Title->setKey("BagFilter");
    Label_Title->setKey("UI50054");
    Label_OK->setKey("UI40021");
}

void UIItemOnFastSell::StepLevel(int by) {
    const int level = baseselllevel + by;
    if (level > 0 && level <= TheTables().GetSettingInt("MaxLevel")) SetLevel(level);
}

void UIItemOnFastSell::SetLevel(int level) {
    baseselllevel = level;
    Label_Level->setText(FillText("UI50035", {{"%level", level}}));
}

void UIItemOnFastSell::Confirm() {
    RankChoice ranks;
    for (int i = 0; i < RankChoice::count; ++i) ranks.isTicked[i] = Checks[i]->isOn();
    m_fnConfirm.callIfSet(ranks, baseselllevel);
}
