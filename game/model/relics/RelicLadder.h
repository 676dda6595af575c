#pragma once
#include "game/foundation/Completion.h"

class Item;
class Relic;
class RelicRecord;

/// A relic's levels and its stars are climbed by the same rules: tries that cost dust and coins and may fail, and at
/// some steps a break that costs materials. This names where each keeps its numbers.
struct RelicLadder {
    static const RelicLadder levels, stars;

    bool IsAtTop(const Relic& relic) const { return relic.*step >= (relic.*top)(); }
    List<Ref<Item>> BreakMaterials(const Relic& relic) const;
    /// The player can pay for the next try, or for the break that is due.
    bool CanAfford(const Relic& relic) const;

    int Relic::* step;
    int Relic::* breaksMade;
    int (Relic::*top)() const;
    int (Relic::*dust)() const;
    int (Relic::*coins)() const;
    int (Relic::*chancePercent)() const;
    bool (Relic::*needsBreak)() const;
    int (Relic::*breakGroup)() const;
    void (RelicRecord::*sendTries)(int, int, const Completion&);
    void (RelicRecord::*sendBreak)(int, const Completion&);
};
