#pragma once
#include "engine/device/store/StorePlugins.h"
#include "game/foundation/Singleton.h"
#include "game/platform/billing/Checkout.h"

/// The bridge to Apple's store, with a product list and a checkout of its own: the store manager never leads here.
/// Anywhere but on an iPhone it makes up its prices, and fails every purchase.
class AppleStore : public Singleton<AppleStore> {
public:
    void QueryProducts(const AppStoreCallBack::QueryHanlder& onAnswer);
    void PurchaseItem(const std::string& productID, const AppStoreCallBack::PurchaseHanlder& onAnswer);

    // The plugin's answers
    void QueryProductSuccess(const std::string& prices);
    void QueryProductFailed(const std::string& reason);
    void PurchaseSuccessful(const std::string& receipt);
    void PurchaseFailed();

    List<AppStore::Product> ProductList;
    bool ProductQueried = false;

private:
    static const Type description;

    void FakingQueryProduct();

    Checkout m_checkout;
};
