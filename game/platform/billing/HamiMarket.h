#pragma once
#include "engine/device/store/StorePlugins.h"
#include "game/foundation/CDaemonOf.h"
#include "game/platform/billing/AndroidCallBack.h"

class CJsonValue;

/// The bridge to the Hami market, which knows the products by ids with a prefix.
class HamiMarket final : public CDaemonOf<HamiMarket>, public StoreBridge {
public:
    void Initialize() override;
    /// The market isn't asked: the query ends after two seconds, and the products keep the prices of their table.
    void QueryProduct(const List<std::string>& productIDs) override;
    /// A market that isn't ready fails the purchase, and the player is led to its page.
    void PurchaseItem(const std::string& productID) override;
    /// A `HamiPlugin::Readiness`, or -1 without a plugin. Once it is ready it isn't asked again.
    int checkUpdate();

    std::string toOperatorProductID(std::string_view gameID) const { return concat(PreProductKey, '.', gameID); }
    std::string toGameProductID(const std::string& marketID) const;

    /// The plugin's answers.
    void msgReceiver(const std::string& json);

    std::string PreProductKey;

private:
    static const Type description;

    void FalseQuery();
    void ReadProducts(const CJsonValue& message);
    void ReadPurchase(const CJsonValue& message);

    std::optional<HamiPlugin> _mHami;
    int _iHamiAppResult = -1;
};
