#include "game/platform/billing/TWMStoreIAP.h"

#include "game/foundation/CDaemon.h"
#include "game/net/CJsonValue.h"

DESCRIBE(TWMStoreIAP, jcbAAResult, jcbLoginResult, jcbBillingStatus)

void TWMStoreIAP::Initialize() {
    try {
        if (!_mTWMIAP) _mTWMIAP.emplace(object().name);
        _mTWMIAP->restore();
    } catch (const Fault& fault) {
        logWarning(fault.what());
    }
}

void TWMStoreIAP::QueryProduct(const List<std::string>&) {
    CDaemon::DelayCall(2, {this, &TWMStoreIAP::FalseQuery}, false);
}

void TWMStoreIAP::FalseQuery() { _CallBackSet.AndQueryCallback.callIfSet(Platforms::TWM, ""); }

void TWMStoreIAP::PurchaseItem(const std::string& productID) {
    if (_mTWMIAP) _mTWMIAP->callAA(productID);
    else PurchaseFailed();
}

void TWMStoreIAP::jcbBillingStatus(const std::string& json) {
    const CJsonValue status(json);
    const std::string productID = status.Get("productID", "");
    if (status.Get("code", "") != "0" || productID.empty()) return PurchaseFailed();
    _CallBackSet.ReportPurchase(
        Platforms::TWM, productID,
        {{"store", "twm"}, {"trans_id", status.Get("transid", "-1")}, {"productID", productID}});
}

void TWMStoreIAP::FailUnlessFine(const std::string& json) {
    if (CJsonValue(json).Get("code", "") != "0") PurchaseFailed();
}

void TWMStoreIAP::PurchaseFailed() {
    _CallBackSet.OnAndPurchaseFail.callIfSet(Platforms::TWM, BillingError::purchaseFailed);
}
