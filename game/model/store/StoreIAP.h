#pragma once
#include "game/net/CJsonValue.h"

/// A product of the gem store, as the server describes it.
class StoreIAP : public engine::Record {
public:
    StoreIAP() = default;
    explicit StoreIAP(const CJsonValue& row)
        : ID(row.Get<int>("ID")), Type(row.Get<int>("Type")), IconID(row.Get("IconID", "")),
          ProductID(row.Get("ProductID", "")), Price_Real(row.Get("Price_Real", "")), Amount(row.Get<int>("Amount")),
          System(row.Get<int>("System")), Open(row.Get<int>("Open")), Version(row.Get<int>("Version")),
          LimitType(row.Get<int>("LimitType")), LimitCase(row.Get<int>("LimitCase")) {}

    int ID = 0;
    int Type = 0;
    std::string IconID;
    std::string ProductID; ///< in the platform's store
    std::string Price_Real;
    int Amount = 0;    ///< gems
    int System = 0;    ///< the payment platform; 11 for all
    int Open = 0;      ///< above 0: on sale
    int Version = 0;   ///< its feature switch, or 0
    int LimitType = 0; ///< 1 and 3: purchases count for a week; 2 and 4: for a month; else for ever
    int LimitCase = 0;
};
