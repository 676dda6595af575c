#pragma once
#include "game/foundation/CDaemonOf.h"
#include "game/foundation/Completion.h"
#include "game/model/store/PendingReceipts.h"
#include "game/platform/billing/Checkout.h"

class CJsonValue;
class LevelGift;
class Store;

/// Takes what is bought for money from the platform's store to the player: the receipt is kept on the device, shown to
/// the server, and dropped when that has answered. It needs no window, so none can lose a purchase by closing.
/// docs/store.md follows a purchase step by step.
class Purchases : public CDaemonOf<Purchases> {
public:
    /// Connects to the platform's store and asks for its prices; for the login, and for each window that sells.
    void Connect(const AppStoreCallBack::QueryHanlder& onPrices = {});

    /// Nothing is bought while there is no slot for the receipt, which the player is told.
    void Buy(const Store& product);
    void Buy(const LevelGift& pack);
    /// Shows the server the receipts that wait, one after the other.
    void SendPending() { SendNext(IAPType::IAP, 0); }

    /// A receipt that nobody was waiting for has come from the store, and waits for `SendPending`.
    Event<void()> onReceiptFound;
    /// The player's data have followed a purchase, and its rewards are on show.
    Event<void(int vipLevelBefore)> onDelivered;
    /// The player has closed the rewards of a gift pack.
    Event<void()> onGiftSeen;

private:
    /// What a receipt pays for: an item of the gem store, or a gift pack.
    struct Order {
        PendingReceipts slots;
        int itemID;
    };

    enum class Sending { first, again };
    static const Type description;

    void Buy(const Order& order, const std::string& productID);
    bool _PurchaseBack(const Order& order, const Receipt& receipt, const std::string& error);
    bool KeepUnclaimed(const std::string& productID, const Receipt& receipt);

    void SendNext(IAPType family, int afterSlot);
    void PurchaseBack(const Order& order, const std::string& receipt, Sending sending, const Completion& then);
    Result<> ReadVerdict(const Order& order, const std::string& receipt, Sending sending, const CJsonValue& reply);
};
