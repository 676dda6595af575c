#include "game/platform/billing/TStoreIAP.h"

DESCRIBE(TStoreIAP, AndroidLog, RequestFailed, PurchaseSuccessful)

void TStoreIAP::RequestFailed() {
    if (const Ref<SceneObject> listener = World::find("AppStore")) listener->send("RequestFailed");
}

void TStoreIAP::PurchaseSuccessful(const std::string& productID) {
    if (const Ref<SceneObject> listener = World::find("AppStore")) listener->send("PurchaseSuccessful", {productID});
}
