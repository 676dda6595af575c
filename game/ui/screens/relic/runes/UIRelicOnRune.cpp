#include "game/ui/screens/relic/runes/UIRelicOnRune.h"

#include "engine/widgets/Widgets.h"
#include "game/assets/localization/FillText.h"
#include "game/data/VersionControl.h"
#include "game/foundation/containers/Algorithms.h"
#include "game/model/items/Item.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayerHints.h"
#include "game/model/relics/RelicRecord.h"
#include "game/model/relics/Runes.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/WindowParts.h"
#include "game/ui/framework/routing/ScreenLinks.h"
#include "game/ui/screens/inventory/ItemLooks.h"
#include "game/ui/screens/relic/RelicLooks.h"
#include "game/ui/screens/relic/RelicSlot.h"
#include "game/ui/screens/relic/notes/UIRelicRule.h"
#include "game/ui/screens/relic/runes/RelicCarousel.h"
#include "game/ui/screens/relic/runes/RuneList.h"
#include "game/ui/screens/relic/runes/UIRuneOnClick.h"
#include "game/ui/screens/relic/runes/UIRuneOnRune.h"
#include "game/ui/screens/tutorial/NewGuideButton.h"

DESCRIBE(UIRelicOnRune, MainRelic, Lb_RelicName, Lb_RelicAttr, Lb_RelicAttr2, NoRunes, RuneSlots, Carousel, RightScroll,
         Btn_Menu, Btn_FullSlot, Btn_CombineAll, Btn_Help, ChessBtn, RelicBtn, my_Hint, Relic_Hint, ("private"),
         m_Relic, runeSlottype)

namespace {

/// In the order of the filter's buttons.
const List<int> runeKinds{0, 101, 201, 301, 401};

} // namespace

void UIRelicOnRune::Initialize() {
    my_Hint->setActive(The<PlayerHints>().IsChessBoardHint());
    Relic_Hint->setActive(The<PlayerHints>().IsRelicHint());
    LinkToSibling(*this, *ChessBtn, ScreenLinks::ChessBoard, VersionControl::ChessBoard, "ChessBoard");
    LinkToSibling(*this, *RelicBtn, ScreenLinks::Relics, VersionControl::Relic, "Rune");
    Btn_FullSlot->onClick += {this, &UIRelicOnRune::FullSlot};
    Btn_CombineAll->onClick += {this, &UIRelicOnRune::CombineAll};
    Btn_Help->onClick += [] { TheWindows().ShowWindow(UIRelicRule::RunePath, ShowWindowParam::ePage); };
    for (int i = 0; i < Btn_Menu.size(); ++i) Btn_Menu[i]->onClick += {this, [this, i] { ListRunes(runeKinds[i]); }};
    for (int slot = 0; slot < RuneSlots.size(); ++slot)
        RuneSlots[slot]->Btn->onClick += {this, [this, slot] { OpenSlot(slot); }};

    List<Ref<Relic>> relics = TheRelics().record.values();
    Algorithms::SortList::Sort(relics, [](const Ref<Relic>& relic) { return relic->id; });
    Carousel->Show(relics, {this, &UIRelicOnRune::SetMainItem});
    ListRunes(0);
}

void UIRelicOnRune::RefreshAll() {
    SetMainItem(m_Relic);
    ListRunes(runeSlottype);
}

void UIRelicOnRune::SetMainItem(const Ref<Relic>& relic) {
    m_Relic = relic;
    MainRelic->Init(*relic);
    Lb_RelicName->setText(relic->RelicName());
    for (int slot = 0; slot < RuneSlots.size(); ++slot) MakeLeftSlot(slot);

    AttributeMap attributes;
    RelicRecord::updateAllRuneAttr(attributes, *relic, 1);
    NoRunes->setActive(!ItemLooks::WriteBonusColumns(attributes, *Lb_RelicAttr, *Lb_RelicAttr2));
}

void UIRelicOnRune::MakeLeftSlot(int slot) {
    const RuneRules::Socket socket = Runes::SocketOf(*m_Relic, slot);
    const bool isLocked = ThePlayer().Level() < socket.playerLevel;
    const int rune = isLocked ? 0 : m_Relic->Slot[slot];
    RelicSlot& cell = *RuneSlots[slot];
    cell.Init(rune, true);
    cell.setRuneKind(socket.kind);
    cell.Btn->setUsable(!isLocked);
    cell.object().find("Lock")->setActive(isLocked);

    Label& note = *cell.object().find("Note")->get<Label>();
    if (isLocked) note.setText(FillText("UI262013", {{"%level", socket.playerLevel}}));
    else note.setText(rune == 0 ? "" : concat(Translations::text("UI80142"), RuneRules::LevelOf(rune)));
}

void UIRelicOnRune::OpenSlot(int slot) {
    const Ref<UIRuneOnRune> popUp = TheWindows().ShowWindow<UIRuneOnRune>(RunePopUp::Flags);
    if (!popUp) return;
    popUp->SetLeftTop(RuneSlots[slot]->m_item);
    popUp->MakeRightBorder(slot, *m_Relic);
    popUp->callback = {this, &UIRelicOnRune::RefreshAll};
}

void UIRelicOnRune::ListRunes(int kind) {
    runeSlottype = kind;
    MarkChosenTab(Btn_Menu, runeKinds.indexOf(kind));
    const auto showDetails = [this](const Ref<Item>& rune) {
        if (const Ref<UIRuneOnClick> popUp = TheWindows().ShowWindow<UIRuneOnClick>(RunePopUp::Flags)) {
            popUp->SetItem(rune, RuneType::Combine);
            popUp->callback = {this, &UIRelicOnRune::RefreshAll};
        }
    };
    RightScroll->Show(kind, {this, showDetails});
}

void UIRelicOnRune::FullSlot() {
    const auto finish = [this, relic = m_Relic, runesBefore = m_Relic->Slot, power = SharedPowerWatch()] {
        RefreshAll();
        if (relic->Slot == runesBefore) TheWindows().ShowAlertKey("RunesAreTheBest");
        power.ShowChange();
        Btn_FullSlot->object().get<NewGuideButton>()->Next();
    };
    Runes::FillSlots(m_Relic, WhileConnecting({this, finish}));
}

void UIRelicOnRune::CombineAll() {
    const auto tell = [](int made) { TheWindows().ShowAlertKey(made > 0 ? "UI50014" : "UI510010"); };
    Runes::CombineAll({this, tell}, WhileConnecting({this, &UIRelicOnRune::RefreshAll}));
}
