/*
 * Keeps the bonds between a hero and a partner in the ledger's part "bonds", with an entry for
 * each ordered pair. A bond is formed by its first rank-up, and only then can it be levelled or
 * equipped, since both look it up through bondOf. The pair's table row caps rank and level. For
 * either step the client sends the value it expects, which must match what the ledger arrives at.
 */
#include "server/Ledger.h"
#include "server/Routes.h"
#include "server/Tables.h"

namespace server::bonds {

namespace {

// The order counts: 12-34 is the bond of hero 12 with partner 34, and 34-12 is another one.
std::string keyOf(int heroId, int partnerId) { return concat(heroId, '-', partnerId); }

/// The pair's row in "MainFetter". Refuses heroes who have nothing to do with each other.
TableRow limitsOf(int heroId, int partnerId) {
    for (const TableRow& row : tables().mMainFetter.GetDataList(heroId))
        if (row.Get("FetterHero", 0) == partnerId) return row;
    refuse(notAllowed);
}

/// Refuses a bond that hasn't been formed.
Sheet bondOf(Call& call, int heroId, int partnerId) {
    const Sheet bonds = partOf(call, "bonds");
    if (!bonds.has(keyOf(heroId, partnerId))) refuse(notAllowed);
    return bonds.section(keyOf(heroId, partnerId));
}

void payForRank(Call& call, int heroId, int partnerId, int oldRank) {
    // The row is that of the rank being left, so going from 1 to 2 reads rank 1. The star that
    // must suffice is the partner's.
    const TableRow condition = tables().mFetterRankCondition.Row(heroId, partnerId, oldRank);
    if (!condition || heroOf(call, partnerId).number("star") < condition.Get("FetterConditionParameter", 0))
        refuse(notAllowed);
    for (const TableRow& material : tables().mFetterMat.GetDataList(condition.Get("FetterMatID", 0)))
        take(call, material.Get("Mat", 0), material.Get("MatCount", 0));
}

/// Forming a bond is free.
Value rankUp(Call& call) {
    const int heroId = call.integer("HeroID"), partnerId = call.integer("FHeroID");
    if (!ownsHero(call, heroId) || !ownsHero(call, partnerId)) refuse(notAllowed);
    const Sheet bond = partOf(call, "bonds").section(keyOf(heroId, partnerId));
    if (bond.empty())
        bond.entries() = {{"MainHeroID", heroId}, {"FetterHeroID", partnerId}, {"Rank", 0}, {"Level", 1}, {"Equip", 0}};

    const int rank = bond.add("Rank", 1);
    if (call.integer("Rank") != rank || rank > limitsOf(heroId, partnerId).Get("FetterMaxColor", 0)) refuse(notAllowed);
    if (rank > 1) payForRank(call, heroId, partnerId, rank - 1);
    return ok();
}

Value levelUp(Call& call) {
    for (int i = 0; i < call.integer("All"); ++i) {
        const int heroId = call.integer(concat("HeroID", i)), partnerId = call.integer(concat("FHeroID", i));
        const Sheet bond = bondOf(call, heroId, partnerId);
        const int oldLevel = bond.number("Level"), newLevel = call.integer(concat("Level", i));
        // A bond can't be raised above the player's own level, even where the table would allow
        // more.
        const int cap = std::min(playerLevel(call), limitsOf(heroId, partnerId).Get("FetterMaxLevel", 0));
        if (bond.add("Level", call.amount(concat("LevelCount", i))) != newLevel || newLevel > cap) refuse(notAllowed);
        // Each step is paid by the row of the level it starts from: going from 3 to 5 costs rows 3
        // and 4.
        for (int level = oldLevel; level < newLevel; ++level)
            take(call, ItemIds::coin, tables().mFetterCost.GetValue(level, "Cost", 0));
    }
    return ValueMap();
}

Value equip(Call& call) {
    const int heroId = call.integer("HeroID");
    List<int> partners{call.integer("FHeroID1"), call.integer("FHeroID2")};
    partners.removeIf([](int id) { return id == 0; });
    if (partners.size() > setting("MaxFetterEquip")) refuse(notAllowed);

    // Taking all of the hero's bonds off first makes the request the whole new choice; two zeros
    // leave none equipped.
    for (const auto& [key, bond] : partOf(call, "bonds").entries())
        if (bond["MainHeroID"] == heroId) bond.map()["Equip"] = 0;
    for (const int partnerId : partners) bondOf(call, heroId, partnerId)["Equip"] = 1;
    return ValueMap();
}

const Routes routes{
    {"hero/fetterherorankup", rankUp},
    {"hero/fetterherolevelup", levelUp},
    {"hero/fetterheroequip", equip},
};

} // namespace

} // namespace server::bonds
