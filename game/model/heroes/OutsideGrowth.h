#pragma once
#include "game/data/DataTypes.h"
#include "game/model/heroes/GrowthTypes.h"

class CJsonValue;
class Hero;
struct OutsideShare;

/// All by which an account strengthens its heroes. The player's and another player's differ only in where it is read.
struct OutsideGrowth {
    /// The player's at this moment, with the bonds of that hero alone.
    static OutsideGrowth OfPlayer(int heroID);
    /// The "OthreAttr" that comes with another player's heroes.
    static OutsideGrowth Read(const CJsonValue& extras);
    /// Adds hundredths by the attributes' codes.
    void ReadChessAttributes(const ValueMap& byCode);

    OutsideShare ShareOf(const Hero& hero) const;
    /// In hundredths.
    AttributeMap AttributesOf(int heroID, EMainAttr mainAttr) const;
    /// The same for every hero. Bonds are not in it: they count towards `Hero::Power`.
    int Power() const;

    int teamPowerLevel = 0;
    AttributeMap chessAttributes; ///< in hundredths
    int chessPower = 0;
    RelicMap relics;
    FetterMap bonds;
    float bondRatePercent = 100;      ///< by the owner's VIP level
    AttributeMap formationAttributes; ///< in hundredths
    int dragonSoulPower = 0;
};
