#include "game/ui/screens/rankings/UIRanking_2.h"

#include "engine/widgets/Widgets.h"

DESCRIBE(UIRanking_2)

void UIRanking_2::Initialize() {
    selfblock->Btn_Show->onClick += {this, &UIRanking_2::switchList};
    RankingWindow::Initialize();
}

void UIRanking_2::MakeLeftBroad(int tab, int /*sub*/) {
    OutClickBtnNum = tab;
    const MenuEntry* captions = MenuAt(KeyOfEntry(tab, 0));
    titles = {.textKey = captions ? parseInt(captions->valueOr("Name")).value_or(0) : 0};
    Vec3 place;
    for (int each = 0; each < OutButton.size(); ++each)
        if (PlaceTab(each, place)) place += OutButtonShift;
    if (const MenuEntry* entry = MenuAt(tab + 1)) MakeRightBroad(entry->valueOr("Data"));
}

void UIRanking_2::switchList() {
    showTop = !showTop;
    DrawBoard();
}

bool UIRanking_2::HasDetail(const std::string& board) const {
    return RankingWindow::HasDetail(board) &&
           !List<std::string_view>{"relic", "rune", "chessboard", "nowgold", "stage"}.contains(board);
}
