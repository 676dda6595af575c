#pragma once
#include "game/worth/Gear.h"
#include "game/worth/PowerRates.h"

/// All that makes a hero itself as strong as it is. The client takes it from a `Hero`, the practice server from the
/// hero's record, and both have its worth worked out here.
struct HeroBuild {
    /// A skin gives its row of this rank, whatever its hero's rank.
    static constexpr int skinBonusRank = 1;

    struct RankSlot {
        bool isFilled = false;
        int level = 0;
    };
    /// The slot's level picks the piece's row of attributes; its power goes by its own.
    struct WornPiece {
        Gear gear;
        int slotLevel = 0;
    };

    // What each source gives, in whole points but for the pieces'
    /// The base values at the rank, with what the main attributes have grown by stars and level.
    AttributePoints Grown(GameTables& tables) const;
    AttributePoints OfRankSlots(GameTables& tables) const;
    /// Every one that is owned counts, worn or not.
    AttributePoints OfSkins(GameTables& tables) const;
    AttributePoints OfWings(GameTables& tables) const;
    AttributeHundredths OfPieces(GameTables& tables) const;

    /// The main attributes in full. The derived ones hold their base and what the main ones give, nothing else.
    AttributePoints Full(GameTables& tables, const AttributeHundredths& outside) const;
    /// What the attribute sheet says: everything counts, and the main attributes only once.
    AttributePoints Sheet(GameTables& tables, const AttributeHundredths& outside) const;
    /// One attribute as formations and the chess board take their share of it; 0 for those that they can't raise.
    float Shared(GameTables& tables, ItemAttribute type, const AttributeHundredths& outside, bool formationUse) const;

    int heroID = 0;
    int rank = 1;
    int star = 1;
    int level = 1;
    List<int> skillLevels;
    List<RankSlot> rankSlots;
    List<WornPiece> pieces;
    List<int> wings, skins;
};

/// A hero's own power by its sources. What its owner adds is told by `AccountWorth.h`.
struct PowerParts {
    static PowerParts Of(GameTables& tables, const HeroBuild& build);
    /// The main attributes with what rank-up slots, skins and wings give, and the base values of the others.
    static AttributePoints Rated(AttributePoints grown, const AttributePoints& gear);
    static int OfRank(GameTables& tables, int heroID, int rank);
    static int OfSkins(GameTables& tables, int heroID, const List<int>& skins);

    int Sum() const { return attack + defence + healing + rank + skins + pieces + skills; }

    int attack = 0, defence = 0, healing = 0;
    int rank = 0;
    int skins = 0;
    int pieces = 0;
    int skills = 0;
};
