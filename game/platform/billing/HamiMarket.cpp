#include "game/platform/billing/HamiMarket.h"

#include "game/foundation/CDaemon.h"
#include "game/net/CJsonValue.h"

DESCRIBE(HamiMarket, msgReceiver)

namespace {

bool MeansNotReady(int marketCode) { return marketCode == 2 || marketCode == 3; }

} // namespace

void HamiMarket::Initialize() {
    try {
        if (!_mHami) _mHami.emplace(object().name);
        if (checkUpdate() == HamiPlugin::ready) _mHami->restore();
    } catch (const Fault& fault) {
        logWarning(fault.what());
    }
}

void HamiMarket::QueryProduct(const List<std::string>&) {
    CDaemon::DelayCall(2, {this, &HamiMarket::FalseQuery}, false);
}

void HamiMarket::FalseQuery() { _CallBackSet.AndQueryCallback.callIfSet(Platforms::Hami, ""); }

void HamiMarket::PurchaseItem(const std::string& productID) {
    const int readiness = checkUpdate();
    if (readiness == HamiPlugin::ready) return _mHami->purchaseItem(toOperatorProductID(productID));

    const bool playerCanHelp = readiness == HamiPlugin::notInstalled || readiness == HamiPlugin::needsUpdate;
    _CallBackSet.OnAndPurchaseFail.callIfSet(Platforms::Hami, playerCanHelp ? BillingError::marketNotReady
                                                                            : BillingError::purchaseFailed);
    if (playerCanHelp) _mHami->showHamiInMarket(readiness == HamiPlugin::needsUpdate);
}

int HamiMarket::checkUpdate() {
    if (_mHami && _iHamiAppResult != HamiPlugin::ready) _iHamiAppResult = _mHami->checkUpdate();
    return _iHamiAppResult;
}

std::string HamiMarket::toGameProductID(const std::string& marketID) const {
    return marketID.size() > PreProductKey.size() ? marketID.substr(PreProductKey.size() + 1) : marketID;
}

void HamiMarket::msgReceiver(const std::string& json) {
    const CJsonValue message(json);
    if (message.Get("tag", "") == "productlist") ReadProducts(message);
    else if (message.Get("tag", "") == "purchase") ReadPurchase(message);
}

void HamiMarket::ReadProducts(const CJsonValue& message) {
    if (message.Get("ret", "") != "true") {
        const int code = message.Get<int>("code");
        const std::string& error = MeansNotReady(code) ? BillingError::marketNotReady : BillingError::queryFailed;
        return _CallBackSet.AndQueryFailCallback.callIfSet(Platforms::Hami, concat(code, ':', error));
    }
    for (const CJsonValue& product : message.Entries("data"))
        _CallBackSet.AndQueryCallback_Single.callIfSet(
            Platforms::Hami, concat(toGameProductID(product.Get("id", "")), ":NT.", product.Get<double>("price"), ':'));
}

void HamiMarket::ReadPurchase(const CJsonValue& message) {
    const std::string productID = toGameProductID(message.Get("productID", ""));
    if (message.Get("ret", "") != "true" || productID.empty()) {
        const bool isNotReady = MeansNotReady(message.Get<int>("code"));
        return _CallBackSet.OnAndPurchaseFail.callIfSet(Platforms::Hami, isNotReady ? BillingError::marketNotReady
                                                                                    : BillingError::purchaseFailed);
    }
    _CallBackSet.ReportPurchase(Platforms::Hami, productID,
                                {{"store", "cht"},
                                 {"trans_id", message.Get("tid", "")},
                                 {"productID", productID},
                                 {"authReceipt", message.Get("receipt", "")},
                                 {"sandbox", "0"}});
}
