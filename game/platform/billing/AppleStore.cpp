#include "game/platform/billing/AppleStore.h"

#include "engine/device/Device.h"
#include "game/foundation/CDaemon.h"

DESCRIBE(AppleStore, QueryProductSuccess, QueryProductFailed, PurchaseSuccessful, PurchaseFailed)

void AppleStore::QueryProducts(const AppStoreCallBack::QueryHanlder& onAnswer) {
    m_checkout.AwaitPrices(onAnswer);
    List<std::string> productIDs;
    for (const AppStore::Product& product : ProductList) productIDs.add(product.ID);
    if (productIDs.empty()) QueryProductSuccess("");
    else if (Device::isIPhone()) AppleStorePlugin(object().name).queryProducts(join(productIDs, "@"));
    else CDaemon::DelayCall(2, {this, &AppleStore::FakingQueryProduct}, false);
}

void AppleStore::PurchaseItem(const std::string& productID, const AppStoreCallBack::PurchaseHanlder& onAnswer) {
    if (!m_checkout.Begin(ProductList, productID, onAnswer)) return;
    if (Device::isIPhone()) AppleStorePlugin(object().name).purchase(productID);
    else CDaemon::DelayCall(1.5f, {this, &AppleStore::PurchaseFailed}, false);
}

void AppleStore::FakingQueryProduct() {
    List<std::string> prices;
    for (const AppStore::Product& product : ProductList)
        prices.add(formatText("{0}:NT{1:0.00}:NT", product.ID, product.Price));
    QueryProductSuccess(join(prices, "@"));
}

void AppleStore::QueryProductSuccess(const std::string& prices) {
    for (const std::string& entry : split(prices, "@")) AppStore::ApplyPrice(ProductList, entry);
    ProductQueried = true;
    m_checkout.AnswerQueries("");
}

void AppleStore::QueryProductFailed(const std::string& reason) {
    logWarning("Apple's store tells no prices: ", reason);
    m_checkout.AnswerQueries(BillingError::appleQueryFailed);
}

void AppleStore::PurchaseSuccessful(const std::string& receipt) {
    m_checkout.Succeed(Device::isIPhone() ? Platforms::iOS : Platforms::None,
                       {{"store", "applestore"}, {"code", receipt}}, receipt);
}

void AppleStore::PurchaseFailed() { m_checkout.Fail(BillingError::purchaseFailed); }
