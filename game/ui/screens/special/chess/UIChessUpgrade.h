#pragma once
#include "game/rules/ChessRules.h"
#include "game/ui/framework/CUIWindow.h"

class ChessObject;
class ChessSquareFace;

/// Raises a square level by level, and sends them all in one request when it closes. Their price is only set aside
/// until the server has agreed, so a refusal or a lost window costs nothing.
class UIChessUpgrade : public CUIWindow {
public:
    static constexpr std::string_view Path = "UILocal/Prefabs/ChessBoard/UIChessUpgrade";

    void Init(const Ref<ChessObject>& square);
    void Refresh();
    void Upgrade();
    /// With the levels that haven't been sent.
    int Level() const;

    Ref<ChessSquareFace> Face;
    Ref<Label> levelLabel, LastLevel;
    /// The next level's price, and what is left to pay it with.
    Ref<Sprite> Cost, Purse;
    Ref<Button> upgrade, cancel;

private:
    static const Type description;

    void RefreshCost();
    /// From the level that the square has to that one.
    ChessRules::Price PriceUpTo(int level) const;
    void SendLevels();

    Ref<ChessObject> chessObject;
    int addlevel = 0;
};
