#pragma once
#include "game/platform/billing/Checkout.h"

/// The way to the store that the build pays through. docs/store.md follows a purchase from here to the server.
class AppStoreManager {
public:
    /// May be called again and again: each time the store is asked for what was paid for and never handed over.
    static void Initialize();
    /// Reads the products from the catalogues, and asks the store for their prices. It may answer at once.
    static void QueryProducts(const AppStoreCallBack::QueryHanlder& onAnswer = {});
    static void PurchaseItem(const std::string& productID, const AppStoreCallBack::PurchaseHanlder& onAnswer);
    /// None before the first query.
    static std::optional<AppStore::Product> GetProductByProductID(std::string_view productID);
};
