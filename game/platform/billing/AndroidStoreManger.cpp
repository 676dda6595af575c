#include "game/platform/billing/AndroidStoreManger.h"

#include "game/data/CommonData.h"
#include "game/platform/billing/GooglePlayIAB.h"
#include "game/platform/billing/HamiMarket.h"
#include "game/platform/billing/TWMStoreIAP.h"

DESCRIBE(AndroidStoreManger)

namespace {

StoreBridge* BridgeTo(Platforms platform) {
    if (platform == Platforms::GooglePlay) return GooglePlayIAB::Instance().get();
    if (platform == Platforms::Hami) return HamiMarket::Instance().get();
    return platform == Platforms::TWM ? TWMStoreIAP::Instance().get() : nullptr;
}

} // namespace

void AndroidStoreManger::SetPaymentMethod(Platforms platform) {
    PayWith = platform;
    m_bridge = BridgeTo(platform);
    if (!m_bridge) return;
    m_bridge->_CallBackSet = {{this, &AndroidStoreManger::AndPurchaseSuccessful},
                              {this, &AndroidStoreManger::AndPurchaseFailed},
                              {this, &AndroidStoreManger::QueryProductSuccess},
                              {this, &AndroidStoreManger::QueryProductSuccess_Single},
                              {this, &AndroidStoreManger::QueryProductFail}};
    m_bridge->Initialize();
}

void AndroidStoreManger::QueryProducts(const AppStoreCallBack::QueryHanlder& onAnswer) {
    LoadProducts();
    m_checkout.AwaitPrices(onAnswer);
    List<std::string> productIDs;
    for (const AppStore::Product& product : ProductList) productIDs.add(product.ID);
    if (m_bridge && !productIDs.empty()) m_bridge->QueryProduct(productIDs);
    else m_checkout.AnswerQueries("");
}

// The catalogue changes with the server that the player logs in to. The prices that are known stay.
void AndroidStoreManger::LoadProducts() {
    const List<AppStore::Product> known = std::exchange(ProductList, TheTables().GetIAPProductList(PayWith, true));
    for (AppStore::Product& product : ProductList)
        for (const AppStore::Product& earlier : known)
            if (earlier.ID == product.ID && earlier.PaymentType == PayWith && earlier.Price > 0) product = earlier;
}

void AndroidStoreManger::PurchaseItem(const std::string& productID, const AppStoreCallBack::PurchaseHanlder& onAnswer) {
    if (!m_checkout.Begin(ProductList, productID, onAnswer)) return;
    if (m_bridge) m_bridge->PurchaseItem(productID);
    else m_checkout.Fail(BillingError::purchaseFailed);
}

bool AndroidStoreManger::AndPurchaseSuccessful(Platforms platform, const std::string& productID,
                                               const Receipt& receipt) {
    if (receipt.contains(BillingError::cancelled)) {
        m_checkout.Fail(BillingError::cancelled, receipt);
        return false;
    }
    if (m_checkout.IsBuying(productID)) return m_checkout.Succeed(platform, receipt);
    return onUnclaimedReceipt && onUnclaimedReceipt(productID, receipt);
}

void AndroidStoreManger::AndPurchaseFailed(Platforms, const std::string& error) { m_checkout.Fail(error); }

void AndroidStoreManger::QueryProductSuccess(Platforms, const std::string& prices) {
    for (const std::string& entry : split(prices, "@")) AppStore::ApplyPrice(ProductList, entry);
    m_checkout.AnswerQueries("");
}

void AndroidStoreManger::QueryProductSuccess_Single(Platforms, const std::string& price) {
    AppStore::ApplyPrice(ProductList, price);
}

void AndroidStoreManger::QueryProductFail(Platforms, const std::string& failure) {
    const List<std::string> fields = split(failure, ":");
    m_checkout.AnswerQueries(fields.valueOr(1, BillingError::queryFailed));
}
