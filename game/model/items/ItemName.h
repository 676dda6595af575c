#pragma once
#include "game/foundation/Engine.h"

/// The table id, rank and name of an id text, for a fraction of what an `Item` costs.
class ItemName {
public:
    explicit ItemName(std::string id);

    std::string Name() const { return titleName + oriName; }
    std::string ColorName() const { return concat(RankColorString(), Name(), "[-]"); }
    std::string RankColorString() const { return GetRankColorString(iRank); }
    /// Empty for any rank but white to gold.
    static std::string GetRankColorString(int rank);

    std::string ID;
    int tableID = 0;
    int iRank = 1; ///< that of the id when it has one, whatever the item's type
    std::string oriName;
    std::string titleName;
};
