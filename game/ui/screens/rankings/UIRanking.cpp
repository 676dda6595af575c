#include "game/ui/screens/rankings/UIRanking.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"

DESCRIBE(UIRanking, InButton, TabView, ("private"), again, m_viewStart)

void UIRanking::Initialize() {
    m_viewStart = TabView->localPosition();
    for (int sub = 0; sub < InButton.size(); ++sub)
        InButton[sub]->Btn->onClick += {this, [this, sub] { MakeLeftBroad(OutClickBtnNum, sub); }};
    RankingWindow::Initialize();
}

void UIRanking::MakeLeftBroad(int tab, int sub) {
    again = tab == OutClickBtnNum && sub == wholeTab && !again;
    OutClickBtnNum = tab;
    const int selected = std::max(sub, 0);
    Vec3 place;
    for (int each = 0; each < OutButton.size(); ++each) {
        if (!PlaceTab(each, place)) continue;
        if (each == tab && selected == 0) SpringMover::send(*TabView, m_viewStart - place);
        if (each == tab) place = PlaceEntries(place, selected);
        place += OutButtonShift;
    }
    const MenuEntry* entry = MenuAt(KeyOfEntry(tab, selected));
    if (again || !entry) return;
    titles = {.tableKey = KeyOfEntry(tab, selected)};
    MakeRightBroad(entry->valueOr("Data"));
}

Vec3 UIRanking::PlaceEntries(Vec3 tabPlace, int selected) {
    constexpr Vec3 InButtonShift{0, -65, 0};
    Vec3 place = tabPlace;
    for (int sub = 0; sub < InButton.size(); ++sub) {
        Rank_Menu& button = *InButton[sub];
        const int key = KeyOfEntry(OutClickBtnNum, sub);
        button.object().setActive(!again && MenuAt(key));
        if (!button.object().isSwitchedOn()) continue;
        button.SetName(Translations::text(TheTables().mRankTitleTable.GetValue(key, "Menu", "")));
        button.IsClick(sub == selected);
        button.object().setLocalPosition(place += InButtonShift);
    }
    return place;
}
