#pragma once
#include "game/data/DataTypes.h"
#include "game/model/heroes/GrowthTypes.h"

/// All that a hero gets from its owner. The player's heroes and an opponent's differ only in how this is filled in.
/// It is a passing view: make one, apply it to any number of heroes, and let it go.
struct OutsideGrowth {
    /// The player's present state, without a formation.
    static OutsideGrowth OfPlayer();

    /// In hundredths.
    AttributeMap AttributesOf(int heroID, EMainAttr mainAttr) const;
    /// The same for every hero. Bonds are not in it: they count towards `Hero::Power`.
    int Power() const;

    int teamPowerLevel = 0;
    AttributeMap chessAttributes; ///< in hundredths
    int chessPower = 0;
    RelicMap relics;
    const FetterMap* bonds = nullptr;
    float bondRatePercent = 100;
    AttributeMap formationAttributes; ///< in hundredths
    int dragonSoulPower = 0;
};
