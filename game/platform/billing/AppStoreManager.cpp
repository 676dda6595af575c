#include "game/platform/billing/AppStoreManager.h"

#include "game/data/CommonData.h"
#include "game/platform/billing/AndroidStoreManger.h"
#include "game/platform/billing/GooglePlayIAB.h"
#include "game/platform/billing/HamiMarket.h"
#include "game/session/Main.h"

void AppStoreManager::Initialize() {
    const Configuration& build = Main::Instance()->Config();
    if (build.Operator != Operators::None && build.Platform == Platforms::GooglePlay) {
        GooglePlayIAB::Instance()->PublicKey = TheTables().GetSetting("GooglePlayPublicKey");
        GooglePlayIAB::Instance()->onEventSetupFinished = [] { QueryProducts(); };
    }
    if (build.Operator != Operators::None && build.Platform == Platforms::Hami)
        HamiMarket::Instance()->PreProductKey = "com.Hami.Dawnbrand";
    AndroidStoreManger::Instance()->SetPaymentMethod(build.Platform);
}

void AppStoreManager::QueryProducts(const AppStoreCallBack::QueryHanlder& onAnswer) {
    AndroidStoreManger::Instance()->QueryProducts(onAnswer);
}

void AppStoreManager::PurchaseItem(const std::string& productID, const AppStoreCallBack::PurchaseHanlder& onAnswer) {
    AndroidStoreManger::Instance()->PurchaseItem(productID, onAnswer);
}

std::optional<AppStore::Product> AppStoreManager::GetProductByProductID(std::string_view productID) {
    for (const AppStore::Product& product : AndroidStoreManger::Instance()->ProductList)
        if (product.ID == productID) return product;
    return std::nullopt;
}
