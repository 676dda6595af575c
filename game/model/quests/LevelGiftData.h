#pragma once
#include "game/net/CJsonValue.h"

/// A gift pack of the server's catalogue, which is offered once the player meets its condition.
class LevelGiftData : public engine::Record {
public:
    LevelGiftData() = default;
    explicit LevelGiftData(const CJsonValue& row)
        : ID(row.Get<int>("ID")), AppearType(row.Get<int>("AppearType")), AppearParam(row.Get<int>("AppearParam")),
          AppearValue(row.Get<int>("AppearValue")), PriceType(row.Get<int>("PriceType")),
          Price_Real(row.Get<double>("Price_Real")), IsQuery(row.Get<int>("IsQuery")),
          GoogleID(row.Get("GoogleID", "")), AppleID(row.Get("AppleID", "")), TitleID(row.Get("TitleID", "")) {}

    int ID = 0;
    int AppearType = 0; ///< a `QuestType`
    int AppearParam = 0;
    int AppearValue = 0;
    int PriceType = 0; ///< 0 a product of the platform's store, 1 gems, 2 coins
    double Price_Real = 0;
    int IsQuery = 0;      ///< 1: the platform's store is asked for its price
    std::string GoogleID; ///< "0": not offered
    std::string AppleID;
    std::string TitleID; ///< the key of its name
};
