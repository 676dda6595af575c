#pragma once
#include "game/data/FormationType.h"
#include "game/foundation/Engine.h"

class CJsonValue;
class Hero;

/// A formation with its heroes at hand, the player's or an opponent's. Only the main hero fights; it gains a share of
/// the attributes of all three.
class Formation : public Record {
public:
    /// Of the player's heroes, the main hero first. One that isn't owned leaves its place empty.
    Formation(FormationType type, const List<int>& heroIDs);
    /// An opponent's, from an entry of a reply's "Team". `BattleInfo` must have that opponent's extras.
    explicit Formation(const CJsonValue& entry);

    /// With what its owner's account adds.
    static int PowerOf(Hero& hero);
    /// Works the bonus out into `FormationPVPManager::adddict`, in place of the last one.
    void ComputeBonus() const;
    /// A copy of the main hero with the bonus, which lasts for the battle alone.
    Ref<Hero> MakeFighter() const;

    const FormationType type;
    const bool isOpponents;
    Ref<Hero> mainHero;
    std::array<Ref<Hero>, 2> supporters;
};
