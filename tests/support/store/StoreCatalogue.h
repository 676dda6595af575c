/*
 * Builds the store's reply from partly filled products. Each row is copied, completed with zeros
 * without touching what it already has, and filed under its ID as text, so of two products with
 * one ID the later remains.
 */
#pragma once
#include "engine/core/Core.h"

/// A reply to "store/getIAPData" with these products. The members that they leave out are 0.
inline std::string storeCatalogue(const engine::List<engine::ValueMap>& products) {
    engine::ValueMap rows;
    for (engine::ValueMap row : products) {
        for (const char* member :
             {"Type",    "IconID",     "ProductID",    "Amount", "Amount_First", "Free",    "VipID",     "System",
              "Price",   "Price_Real", "First_Return", "Open",   "Name",         "Version", "LimitType", "LimitCase",
              "LimitUI", "LimitBonus", "littleIcon",   "title",  "content",      "detail",  "AddVip"})
            row.tryAdd(member, 0);
        rows[row["ID"].text()] = row;
    }
    return toJson(engine::ValueMap{{"IAPData", rows}});
}
