#pragma once
#include "game/data/table/GameTables.h"

/// The hero whom a wing fits; 0 when there is none.
inline int HeroOfWing(GameTables& tables, int wingID) {
    auto& wings = tables.mHeroSkinWing;
    const int* hero =
        wings.GetIDList().findIf([&](int id) { return wings.GetValueList<int>(id, "HeroAttrRank").contains(wingID); });
    return hero ? *hero : 0;
}
