#pragma once
#include "game/foundation/time/DateTime.h"
#include "game/platform/billing/Product.h"

/// What a store hands out for a purchase, as the server wants it. Never log one.
using Receipt = Dictionary<std::string, std::string>;

/// How the billing answers. An empty error means success.
namespace AppStoreCallBack {

/// Says whether the receipt now lies where a restart finds it; only then may the store forget the purchase.
using PurchaseHanlder = Callback<bool(const Receipt& receipt, const std::string& error)>;
using QueryHanlder = Callback<void(const std::string& error)>;

} // namespace AppStoreCallBack

namespace BillingError {

inline const std::string cancelled = "cancelpurchase";
inline const std::string purchaseFailed = "5000615";
inline const std::string appleQueryFailed = "5000617";
inline const std::string marketNotReady = "5000680";
inline const std::string queryFailed = "5000075";

} // namespace BillingError

namespace AppStore {

/// A purchase that a store has reported in this run of the app.
struct TransactionRecord {
    Platforms platform = Platforms::None;
    DateTime time;                  ///< UTC
    std::optional<Product> product; ///< none when no purchase was in progress
    std::string data;
};

/// Takes "id:price text:its currency signs", and the currency's code as a fourth field when there is one.
void ApplyPrice(List<Product>& products, std::string_view entry);

} // namespace AppStore

/// Allows one purchase at a time, and sees to it that each purchase and each price query is answered exactly once.
class Checkout {
public:
    /// False when the purchase has been answered already: another is in progress, or there is no such product.
    bool Begin(const List<AppStore::Product>& products, std::string_view productID,
               const AppStoreCallBack::PurchaseHanlder& onAnswer);
    bool IsBuying() const { return transactingProduct.has_value(); }
    bool IsBuying(std::string_view productID) const { return IsBuying() && transactingProduct->ID == productID; }
    /// These two end the purchase in progress, if there is one. The first says whether the receipt was kept.
    bool Succeed(Platforms platform, const Receipt& receipt, std::string data = {});
    void Fail(const std::string& error, const Receipt& receipt = {});

    void AwaitPrices(const AppStoreCallBack::QueryHanlder& onAnswer) { m_queries.add(onAnswer); }
    /// Answers all that wait.
    void AnswerQueries(const std::string& error);

    List<AppStore::TransactionRecord> nonVerifiedTransactions;

private:
    bool Answer(const Receipt& receipt, const std::string& error);

    std::optional<AppStore::Product> transactingProduct;
    AppStoreCallBack::PurchaseHanlder m_onAnswer;
    List<AppStoreCallBack::QueryHanlder> m_queries;
};
