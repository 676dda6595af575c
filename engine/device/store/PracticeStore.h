#pragma once
#include "engine/device/StandIns.h"
#include "engine/device/store/PracticeOrder.h"

namespace engine {

/// What the stand-ins for the stores' plugins have in common: a till that takes no money. An order is owned from the
/// moment it is paid until it is consumed, also across restarts.
///
/// The service `purchase` decides how a paid order ends. With `silence` it stays owned, though its buyer hears of no
/// success.
class PracticeStore {
public:
    using Answer = Callback<void(ServiceOutcome, const PracticeOrder&)>;
    using Decision = Callback<void(bool pays)>;

    /// Shows the purchase sheet. Without one the player always pays.
    static inline void (*askPlayer)(const std::string& productId, const Decision& decide) = nullptr;
    /// Tests switch it off, to be a device without any store's plugin.
    static inline bool isInstalled = true;

    /// The stand-in knows the products whose id ends in their price in cents: "gems.499" is "US$4.99". Empty for
    /// others.
    static std::string priceOf(std::string_view productId);

    explicit PracticeStore(std::string name) : key(concat("PracticeStore.", name)) {}

    void purchase(const std::string& productId, const Answer& answer) const;
    /// Without the one whose answer is still on its way.
    List<PracticeOrder> ownedOrders() const;
    void consume(std::string_view orderId) const;

private:
    void pay(const PracticeOrder& order, const Answer& answer) const;
    /// Product ids by order id.
    ValueMap load() const;
    void save(const ValueMap& orders) const;

    std::string key;
};

} // namespace engine
