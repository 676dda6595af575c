/*
 * Keeps the orders of one store as a JSON map in `Preferences`, where they outlast the game. A
 * purchase first asks the player, then stores the order, and only then asks `StandIns` how it
 * ends. Until that answer the order's id is in `unansweredOrders`, which all stores share and
 * which hides it from `ownedOrders`.
 */
#include "engine/device/store/PracticeStore.h"

#include "engine/assets/Preferences.h"
#include "engine/scene/FrameLoop.h"

namespace engine {

namespace {

List<std::string> unansweredOrders;

const FrameHook forgetUnansweredOrders(FramePhase::shutdown, [] { unansweredOrders.clear(); });

} // namespace

std::string PracticeStore::priceOf(std::string_view productId) {
    // In "gems.499" the text after the last dot is 499, which gives "US$4.99"; "gems.5" gives
    // "US$0.05". Without a dot, `npos + 1` wraps to 0 and the whole id is read as the number.
    const std::optional<int> cents = parseInt(productId.substr(productId.rfind('.') + 1));
    return cents ? formatText("US${0}.{1:D2}", *cents / 100, *cents % 100) : "";
}

void PracticeStore::purchase(const std::string& productId, const Answer& answer) const {
    // Holds a copy of the store, since the player may decide after the original is gone.
    const auto decide = [store = *this, productId, answer](bool pays) {
        if (pays) store.pay({StandIns::newToken(), productId}, answer);
        else answer(ServiceOutcome::refusal, {"", productId});
    };
    if (askPlayer) askPlayer(productId, {nullptr, decide});
    else decide(true);
}

void PracticeStore::pay(const PracticeOrder& order, const Answer& answer) const {
    // Stored before the answer is known: if the game ends in between, the next run finds the order
    // among the owned ones, as the list of unanswered orders isn't saved.
    ValueMap orders = load();
    orders[order.id] = order.productId;
    save(orders);
    unansweredOrders.add(order.id);

    const auto finish = [store = *this, order, answer](ServiceOutcome outcome) {
        // Comes before the answer is passed on, so that its receiver already finds a successful
        // order in `ownedOrders`.
        unansweredOrders.remove(order.id);
        if (outcome == ServiceOutcome::refusal || outcome == ServiceOutcome::failure) store.consume(order.id);
        answer(outcome, order);
    };
    StandIns::request(PhoneService::purchase, {nullptr, finish});
}

List<PracticeOrder> PracticeStore::ownedOrders() const {
    List<PracticeOrder> owned;
    for (const auto& [id, productId] : load())
        if (!unansweredOrders.contains(id)) owned.add({id, productId.text()});
    return owned;
}

void PracticeStore::consume(std::string_view orderId) const {
    ValueMap orders = load();
    orders.erase(orderId);
    save(orders);
}

ValueMap PracticeStore::load() const {
    // Text that is missing or is no JSON map reads as no orders.
    const Result<Value> orders = parseJson(Preferences::text(key));
    return orders && orders->isMap() ? orders->map() : ValueMap();
}

void PracticeStore::save(const ValueMap& orders) const {
    Preferences::setText(key, toJson(orders));
    Preferences::save();
}

} // namespace engine
