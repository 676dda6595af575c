#pragma once
#include "game/foundation/Engine.h"

/// One of the item shops.
class Shop : public Record {
public:
    explicit Shop(int shopID);

    int ShopID;
    std::int64_t m_LastUpdateTime = 0; ///< Unix seconds at which its goods were laid out
    List<int> refresh_time;            ///< when new goods come, in minutes after midnight, ascending
};
