#pragma once
#include "game/platform/billing/Checkout.h"

/// How a store's bridge reports. These stay set after use.
struct AndroidCallBack {
    using Report = Callback<void(Platforms platform, const std::string& text)>;

    /// Also for a purchase that nobody is waiting for. Says whether the receipt was kept.
    bool ReportPurchase(Platforms platform, const std::string& productID, const Receipt& receipt) const {
        return OnAndPurchaseSucceed && OnAndPurchaseSucceed(platform, productID, receipt);
    }

    Callback<bool(Platforms platform, const std::string& productID, const Receipt& receipt)> OnAndPurchaseSucceed;
    Report OnAndPurchaseFail;       ///< the error
    Report AndQueryCallback;        ///< ends a query: entries for `AppStore::ApplyPrice`, joined by "@"
    Report AndQueryCallback_Single; ///< one such entry
    Report AndQueryFailCallback;    ///< "the store's code:the error"
};

/// What the store manager asks of the bridge to a store.
class StoreBridge {
public:
    /// Connects to the store's plugin once, and has it report what was paid for and never handed over.
    virtual void Initialize() = 0;
    /// Both end in one report, whatever happens.
    virtual void QueryProduct(const List<std::string>& productIDs) = 0;
    virtual void PurchaseItem(const std::string& productID) = 0;

    AndroidCallBack _CallBackSet;

protected:
    ~StoreBridge() = default;
};
