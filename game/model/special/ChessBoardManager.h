#pragma once
#include "game/data/DataTypes.h"
#include "game/foundation/Completion.h"

class CJsonValue;
class Hero;

/// An open square of the chess board.
class ChessBoard : public Record {
public:
    ChessBoard(int posID, int lv, int heroID) : PosID(posID), Level(lv), HeroID(heroID) {}

    /// Of the player's heroes with these ids, the first that has the most of the attribute with that code.
    static int GetGreatHero(const List<int>& herolist, std::string_view Key);

    int PosID;
    int Level;
    int HeroID; ///< 0 when it is empty
};

/// The board on which heroes lend a share of an attribute to the whole team. It holds only what the server has
/// reported, accepted or corrected. The formulas are in `game/rules/ChessRules.h`.
class ChessBoardManager : public Record {
public:
    using Squares = Dictionary<int, Ref<ChessBoard>>;
    /// Hero ids by square.
    using Placement = Dictionary<int, int>;

    /// A hero who might stand on a square.
    struct Candidate {
        int HeroID;
        int Power; ///< the bonus that it would give there, in hundredths
        int Pos;   ///< where it stands now
    };
    static constexpr int nowhere = -1;

    // Requests. A refusal is told to the player.

    void LoadChessBoard(const Completion& onLoaded);
    /// The id 0 takes the hero off.
    void SendHero(int posID, int heroID, const Completion& done);
    /// Raises an open square to that level, or opens a closed one for the level 0.
    void SendLevel(int posID, int level, const Completion& done);
    void SendReleaseAll(const Completion& done);
    void SendEquipAll(const Completion& done);

    // Squares and heroes

    /// These two answer 0 for a square that isn't open.
    int GetChessBoardLevel(int posID) const;
    int GetChessBoardPosHero(int PosID) const;
    int GetChessBoardHeroPos(int heroID) const;
    /// All main heroes, the one who would give the most first.
    List<Candidate> GetChoiceHeroList(int posID, int level) const;
    /// Who stands on the board stays, and each empty square in turn gets the best of those who are left.
    Placement GetEquipPostData() const;

    /// The player's level allows that square to be opened or raised; any square.
    bool CanGrow(int posID) const;
    bool GetChessBoardHint() const;

    // What it is worth

    /// Adds what the player's heroes give on these squares, in hundredths.
    static void getChessBoardAttr(const Squares& squares, AttributeMap& attr);
    /// Without what the hero gets from outside; 0 for no hero.
    static float GetHeroOneAttr(ItemAttribute attrtype, const Ref<Hero>& h);
    /// What the player's board, or else an opponent's, is worth to a hero of that main attribute.
    int getChessBoardPower(bool isMy, ItemAttribute mainattr, EMainAttr emainattr) const;

    Squares ChessBoardData;
    int EnemyAddPower = 0;
    Event<void()> onChanged;

private:
    void Read(const CJsonValue& reply);
    Result<> ReadHero(const CJsonValue& reply, int posID, int heroID);
    Result<> ReadLevel(const CJsonValue& reply, int posID, int level);
    /// The server knows the square as closed.
    Failure CloseRefused(int posID);

    void SetHero(int posID, int HeroID);
    /// Opens the square if need be; a level below 1 closes it.
    void SetLevel(int posID, int Level);
    void ReleasAll();
    void EquipAll(const Placement& data);
};

ChessBoardManager& TheChessBoard();
