#pragma once
#include "game/data/DataTypes.h"
#include "game/foundation/Completion.h"

class CJsonValue;

/// An open square of the chess board.
class ChessBoard : public Record {
public:
    ChessBoard(int posID, int lv, int heroID) : PosID(posID), Level(lv), HeroID(heroID) {}

    int PosID;
    int Level;
    int HeroID; ///< 0 when it is empty
};

/// The board on which heroes lend a share of an attribute to the whole team.
class ChessBoardManager : public Record {
public:
    using Squares = Dictionary<int, Ref<ChessBoard>>;

    void LoadChessBoard(const Completion& onLoaded);

    /// Adds what the player's heroes give on these squares.
    static void getChessBoardAttr(const Squares& squares, AttributeMap& attr);
    /// What the player's board, or else an opponent's, is worth to a hero of that main attribute.
    int getChessBoardPower(bool isMy, ItemAttribute mainattr, EMainAttr emainattr) const;
    /// The player's level allows a square to be opened or raised.
    bool GetChessBoardHint() const;

    Squares ChessBoardData;
    int EnemyAddPower = 0;

private:
    void Read(const CJsonValue& reply);
};
