#pragma once
#include "engine/device/store/StorePlugins.h"
#include "game/foundation/Singleton.h"

/// The bridge to the T store, for a build that drives it by itself: the store manager never leads here. Its answers
/// go on to the scene object "AppStore", when there is one.
class TStoreIAP : public Singleton<TStoreIAP> {
public:
    void InitActivity() const { activity().initActivity("TStoreAP", "InitActivity"); }
    void Initialize() const { activity().initAPLib(appID, bpIP, bpPort); }
    void PopPurchaseDlg(const std::string& productID) const { activity().popPurchaseDlgWrapper(productID); }
    void SendItemAuth(const std::string& productID) const { activity().sendItemAuthWrapper(productID); }
    void SendItemWholeAuth() const { activity().sendItemWholeAuthWrapper(); }
    void SendItemUse(const std::string& productID) const { activity().sendItemUseWrapper(productID); }

    // The plugin's answers
    void AndroidLog(const std::string& text) { androidLog = text; }
    void RequestFailed();
    void PurchaseSuccessful(const std::string& productID);

    std::string appID = "dawnbrand", bpIP;
    int bpPort = 0;
    std::string androidLog; ///< the last line

private:
    static const Type description;

    TStorePlugin activity() const { return TStorePlugin(object().name); }
};
