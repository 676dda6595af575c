#pragma once
#include "engine/device/store/StorePlugins.h"
#include "game/foundation/CDaemonOf.h"
#include "game/platform/billing/AndroidCallBack.h"

/// The bridge to the Taiwan Mobile market, which knows the products by the game's own ids.
class TWMStoreIAP final : public CDaemonOf<TWMStoreIAP>, public StoreBridge {
public:
    void Initialize() override;
    /// The market isn't asked: the query ends after two seconds, and the products keep the prices of their table.
    void QueryProduct(const List<std::string>& productIDs) override;
    void PurchaseItem(const std::string& productID) override;

    // The plugin's answers. Each can fail a purchase, and only the last reports its success.
    void jcbAAResult(const std::string& json) { FailUnlessFine(json); }
    void jcbLoginResult(const std::string& json) { FailUnlessFine(json); }
    void jcbBillingStatus(const std::string& json);

private:
    static const Type description;

    void FalseQuery();
    void FailUnlessFine(const std::string& json);
    void PurchaseFailed();

    std::optional<TwmPlugin> _mTWMIAP;
};
