#pragma once
#include "engine/device/store/PracticeStore.h"

// The desktop's stand-ins for the stores' plugins. Each has the calls of its plugin, and answers as that does: later,
// by sending a text in its store's form to a described operation of the scene object named `host`.
namespace engine {

/// A plugin is only a way to its store, so copies are as good as the original.
class StorePlugin {
protected:
    /// Raises a `Fault` on a device without the plugin.
    StorePlugin(std::string storeName, std::string host);

    void send(std::string_view operation, const std::string& text) const;
    /// For the stores that keep no inventory: an order counts as consumed once it has been reported.
    void deliver(const PracticeOrder& order, std::string_view operation, const std::string& text) const;

    PracticeStore store;
    std::string host;
};

class GooglePlayPlugin : StorePlugin {
public:
    static constexpr int cancelled = 1, failed = 6, alreadyOwned = 7;

    /// Begins the set-up. The stand-in checks nothing against the key.
    GooglePlayPlugin(std::string_view publicKey, std::string host);

    void queryInventory() const;
    void queryProducts(const std::string& productId) const;
    void purchase(const std::string& productId) const;
    void consume(const std::string& purchaseJson, const std::string& signature) const;

private:
    void reportPurchase(int responseCode, const PracticeOrder& order) const;
};

class HamiPlugin : StorePlugin {
public:
    enum Readiness { ready, notInstalled, needsUpdate };

    /// What `checkUpdate` answers.
    static inline int readiness = ready;

    explicit HamiPlugin(std::string host) : StorePlugin("Hami", std::move(host)) {}

    int checkUpdate() const { return readiness; }
    void showHamiInMarket(bool updatePage) const;
    void purchaseItem(const std::string& productId) const;
    /// Reports the orders that were paid and never reported.
    void restore() const;

private:
    void report(ServiceOutcome outcome, const PracticeOrder& order) const;
};

class TwmPlugin : StorePlugin {
public:
    explicit TwmPlugin(std::string host) : StorePlugin("TWM", std::move(host)) {}

    void callAA(const std::string& productId) const;
    /// Reports the orders that were paid and never reported.
    void restore() const;

private:
    void report(ServiceOutcome outcome, const PracticeOrder& order) const;
};

class TStorePlugin : StorePlugin {
public:
    explicit TStorePlugin(std::string host) : StorePlugin("TStore", std::move(host)) {}

    void initActivity(std::string_view activity, std::string_view operation) const;
    void initAPLib(std::string_view appId, std::string_view address, int port) const;
    void popPurchaseDlgWrapper(const std::string& productId) const;
    /// Reports the product again if it is owned, and fails if it isn't.
    void sendItemAuthWrapper(const std::string& productId) const;
    void sendItemWholeAuthWrapper() const;
    void sendItemUseWrapper(const std::string& productId) const;

private:
    void report(bool succeeded, const std::string& productId) const;
};

class AppleStorePlugin : StorePlugin {
public:
    explicit AppleStorePlugin(std::string host) : StorePlugin("Apple", std::move(host)) {}

    /// The ids are joined by "@".
    void queryProducts(std::string_view productIds) const;
    void purchase(const std::string& productId) const;
};

} // namespace engine
