#pragma once
#include "game/foundation/CDaemonOf.h"
#include "game/platform/billing/AndroidCallBack.h"

/// Keeps the products with their prices, leads queries and purchases to the bridge of the store that the build pays
/// through, and turns its reports into answers. Under a store without a bridge every purchase fails.
class AndroidStoreManger : public CDaemonOf<AndroidStoreManger> {
public:
    using UnclaimedHandler = Callback<bool(const std::string& productID, const Receipt& receipt)>;

    /// Also starts its bridge.
    void SetPaymentMethod(Platforms platform);
    void QueryProducts(const AppStoreCallBack::QueryHanlder& onAnswer);
    void PurchaseItem(const std::string& productID, const AppStoreCallBack::PurchaseHanlder& onAnswer);
    bool IsBuying() const { return m_checkout.IsBuying(); }

    Platforms PayWith = Platforms::GooglePlay;
    /// As of the last query.
    List<AppStore::Product> ProductList;
    /// Gets the receipts that no purchase is waiting for, and says whether it has kept one.
    UnclaimedHandler onUnclaimedReceipt;

private:
    static const Type description;

    void LoadProducts();

    bool AndPurchaseSuccessful(Platforms platform, const std::string& productID, const Receipt& receipt);
    void AndPurchaseFailed(Platforms platform, const std::string& error);
    void QueryProductSuccess(Platforms platform, const std::string& prices);
    void QueryProductSuccess_Single(Platforms platform, const std::string& price);
    void QueryProductFail(Platforms platform, const std::string& failure);

    StoreBridge* m_bridge = nullptr; ///< a daemon, as this is
    Checkout m_checkout;
};
