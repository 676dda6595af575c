#include "game/ui/screens/special/chess/UIChessUpgrade.h"

#include "engine/widgets/Widgets.h"
#include "game/data/CommonData.h"
#include "game/model/player/Player.h"
#include "game/model/special/ChessBoardManager.h"
#include "game/ui/framework/CUIManager.h"
#include "game/ui/framework/WindowParts.h"
#include "game/ui/framework/items/CurrencySprite.h"
#include "game/ui/screens/special/chess/ChessObject.h"

DESCRIBE(UIChessUpgrade, Face, levelLabel, LastLevel, Cost, Purse, upgrade, cancel, ("private"), chessObject, addlevel)

void UIChessUpgrade::Init(const Ref<ChessObject>& square) {
    chessObject = square;
    Face->onChoose = {square, &ChessObject::Oninput};
    Face->onTakeOff = {square, &ChessObject::OnResetHeroClick};
    upgrade->onClick += {this, &UIChessUpgrade::Upgrade};
    cancel->onClick += {this, &CUIWindow::OnClose};
    onClose += {this, &UIChessUpgrade::SendLevels};
    TheChessBoard().onChanged += {this, &UIChessUpgrade::Refresh};
    ThePlayer().fnUpdateUI += {this, &UIChessUpgrade::Refresh};
    Refresh();
}

int UIChessUpgrade::Level() const { return chessObject->Level() + addlevel; }

ChessRules::Price UIChessUpgrade::PriceUpTo(int level) const {
    return ChessRules::RaisingPrice(TheTables().mChessBoardTable.Row(chessObject->PosID()), chessObject->Level(),
                                    level);
}

void UIChessUpgrade::Refresh() {
    if (Closing()) return;
    // The server has just said that the square isn't open.
    if (chessObject->Level() == 0) return OnClose();
    Face->Show(chessObject->PosID(), Level());
    levelLabel->setText(concat(Translations::text("UI80127"), ' ', Level()));
    RefreshCost();
}

void UIChessUpgrade::RefreshCost() {
    const bool hasNext = ChessRules::PlayerLevelFor(TheTables(), chessObject->PosID(), Level() + 1).has_value();
    upgrade->setUsable(hasNext);
    LastLevel->object().setActive(!hasNext);
    Cost->object().setActive(hasNext);

    const ChessRules::Price pending = PriceUpTo(Level());
    const std::int64_t left = ThePlayer().GetItemAmountByID(pending.currency) - pending.amount;
    for (const Ref<Sprite>& symbol : {Cost, Purse}) symbol->setSprite(CurrencySprite(pending.currency));
    Cost->object()
        .getBelow<Label>(Search::includeInactive)
        ->setText(CostText(PriceUpTo(Level() + 1).amount - pending.amount, left));
    Purse->object().getBelow<Label>()->setText(concat(left));
}

void UIChessUpgrade::Upgrade() {
    if (!chessObject->CheckReach(Level() + 1)) return;
    const ChessRules::Price price = PriceUpTo(Level() + 1);
    if (!CUIManager::CheckPrice(CurrencyType{price.currency}, price.amount)) return;
    ++addlevel;
    Refresh();
}

void UIChessUpgrade::SendLevels() {
    if (addlevel > 0 && chessObject && chessObject->Level() > 0) chessObject->UpgradeChessBoard(Level());
}
