/*
 * Turns calls in the form of each store's plugin into purchases and queries of a `PracticeStore`,
 * and sends the results as text to operations of the scene object `host`. Queries wait for the
 * service `storeQuery`, purchases for `purchase`. The callbacks capture a copy of the plugin, so
 * they don't depend on the original still being there. The stores differ in when an order is
 * consumed: Hami, TWM and Apple do so once a success has been delivered, while Google Play and
 * TStore leave it owned until the game asks.
 */
#include "engine/device/store/StorePlugins.h"

#include "engine/core/Base64.h"
#include "engine/scene/World.h"

namespace engine {

namespace {

// Reduces the outcome to whether the store answered: refusal, failure and silence all arrive as
// false. Callers that ignore the flag use the request only to answer in a later frame.
template<class F> void askStore(F answer) {
    const auto finish = [answer](ServiceOutcome outcome) { answer(outcome == ServiceOutcome::success); };
    StandIns::request(PhoneService::storeQuery, {nullptr, finish});
}

ValueMap recordOf(const PracticeOrder& order) { return {{"orderId", order.id}, {"productId", order.productId}}; }

std::string encoded(const ValueMap& record) { return toBase64(toJson(record)); }

// Both lists are present in every answer; a query fills the one that it is about and leaves the
// other empty.
std::string inventoryOf(const ValueList& products, const ValueList& purchases) {
    return toJson(ValueMap{{"inventory", ValueMap{{"sku", products}, {"purchase", purchases}}}});
}

} // namespace

// The check is made at construction only, so switching `isInstalled` off doesn't affect plugins
// that exist already.
StorePlugin::StorePlugin(std::string storeName, std::string host) : store(storeName), host(std::move(host)) {
    if (!PracticeStore::isInstalled) throw Fault(concat("The plugin of the store ", storeName, " is missing."));
}

void StorePlugin::send(std::string_view operation, const std::string& text) const {
    World::send(host, operation, {Value(text)});
}

// Reports first and consumes afterwards, and only if the send succeeded. Otherwise the order stays
// owned, and a store with `restore` can report it again.
void StorePlugin::deliver(const PracticeOrder& order, std::string_view operation, const std::string& text) const {
    if (World::send(host, operation, {Value(text)})) store.consume(order.id);
}

GooglePlayPlugin::GooglePlayPlugin(std::string_view, std::string host) : StorePlugin("GooglePlay", std::move(host)) {
    // The base class has set `store` and `host` by now, so the copy is complete. "ret" is the text
    // "true" or "false" here, but a boolean in `reportPurchase`.
    askStore([*this](bool answered) {
        send("jcbOnIabSetupFinishedListener", toJson(ValueMap{{"ret", answered ? "true" : "false"}}));
    });
}

void GooglePlayPlugin::queryInventory() const {
    askStore([*this](bool answered) {
        ValueList purchases;
        // Read when the answer comes and not at the call, so an order that was consumed in the
        // meantime isn't listed.
        for (const PracticeOrder& order : store.ownedOrders())
            purchases.add(
                ValueMap{{"JsData", encoded(recordOf(order))}, {"sign", order.signature()}, {"ItemType", "inapp"}});
        // If the store doesn't answer, the host hears nothing at all, unlike in `queryProducts`.
        if (answered) send("jcbOnQueryInventoryFinished", inventoryOf({}, purchases));
    });
}

void GooglePlayPlugin::queryProducts(const std::string& productId) const {
    askStore([*this, productId](bool answered) {
        const std::string price = PracticeStore::priceOf(productId);
        const ValueMap details{{"productId", productId}, {"price", price}, {"price_currency_code", "USD"}};
        ValueList products;
        // An unknown product and a store that doesn't answer look the same to the host: an
        // inventory with no products.
        if (answered && !price.empty()) products.add(ValueMap{{"JsData", encoded(details)}});
        send("jcbOnQueryProductFinished", inventoryOf(products, {}));
    });
}

void GooglePlayPlugin::purchase(const std::string& productId) const {
    // A product that is still owned can't be bought again before it is consumed. A second purchase
    // of "gems.499" creates no order but reports the existing one with `alreadyOwned`, whatever
    // the outcome of the query.
    for (const PracticeOrder& order : store.ownedOrders())
        if (order.productId == productId)
            return askStore([*this, order](bool) { reportPurchase(alreadyOwned, order); });

    // Silence is reported as `failed`, although the order stays owned. It shows up in the next
    // inventory, and a new attempt to buy the product gets `alreadyOwned`.
    const auto report = [*this](ServiceOutcome outcome, const PracticeOrder& order) {
        reportPurchase(outcome == ServiceOutcome::success   ? 0
                       : outcome == ServiceOutcome::refusal ? cancelled
                                                            : failed,
                       order);
    };
    store.purchase(productId, {nullptr, report});
}

// A purchase that the player has cancelled reads as a success without a record.
void GooglePlayPlugin::reportPurchase(int responseCode, const PracticeOrder& order) const {
    // The flag "ret" and the record are independent: code 0 has both, `cancelled` only the flag,
    // `alreadyOwned` only the record, and `failed` neither.
    const bool hasRecord = responseCode == 0 || responseCode == alreadyOwned;
    send("jcbOnIabPurchaseFinished", toJson(ValueMap{{"ret", responseCode == 0 || responseCode == cancelled},
                                                     {"purchaseJs", hasRecord ? encoded(recordOf(order)) : ""},
                                                     {"sign", hasRecord ? order.signature() : ""},
                                                     {"productID", order.productId},
                                                     {"responseCode", responseCode}}));
}

// Expects the record as plain JSON, so the caller must first undo the Base64 of "JsData" or
// "purchaseJs". The order is consumed at once; only the report waits for the store, and its "ret"
// tells whether the text could be parsed.
void GooglePlayPlugin::consume(const std::string& purchaseJson, const std::string& signature) const {
    const Result<Value> record = parseJson(purchaseJson);
    if (record) store.consume((*record)["orderId"].text());
    const std::string answer =
        toJson(ValueMap{{"ret", record ? "true" : "false"}, {"desc", purchaseJson}, {"sign", signature}});
    askStore([*this, answer](bool) { send("jcbOnConsumeFinishedListener", answer); });
}

void HamiPlugin::showHamiInMarket(bool updatePage) const {
    logInfo("A phone would now show the page that ", updatePage ? "updates" : "installs", " the Hami market.");
}

// A success is consumed as it is reported, so the same product can be bought again right away.
void HamiPlugin::purchaseItem(const std::string& productId) const {
    store.purchase(productId,
                   {nullptr, [*this](ServiceOutcome outcome, const PracticeOrder& order) { report(outcome, order); }});
}

void HamiPlugin::restore() const {
    askStore([*this](bool answered) {
        if (!answered) return;
        // Each report may consume its order. The loop isn't disturbed by that, since `ownedOrders`
        // returns a list of its own.
        for (const PracticeOrder& order : store.ownedOrders()) report(ServiceOutcome::success, order);
    });
}

// Every ending but success gives the same message, without a product id. The receipt joins product
// and signature by a colon, as in "gems.499:" followed by the signature.
void HamiPlugin::report(ServiceOutcome outcome, const PracticeOrder& order) const {
    if (outcome != ServiceOutcome::success)
        return send("msgReceiver", toJson(ValueMap{{"tag", "purchase"}, {"ret", "false"}, {"code", "1"}}));
    deliver(order, "msgReceiver",
            toJson(ValueMap{{"tag", "purchase"},
                            {"ret", "true"},
                            {"productID", order.productId},
                            {"tid", order.id},
                            {"receipt", concat(order.productId, ':', order.signature())}}));
}

void TwmPlugin::callAA(const std::string& productId) const {
    store.purchase(productId,
                   {nullptr, [*this](ServiceOutcome outcome, const PracticeOrder& order) { report(outcome, order); }});
}

// Covers orders whose purchase ended in silence or whose report didn't reach the host. Once
// delivered they are consumed, so a second call doesn't repeat them.
void TwmPlugin::restore() const {
    askStore([*this](bool answered) {
        if (!answered) return;
        for (const PracticeOrder& order : store.ownedOrders()) report(ServiceOutcome::success, order);
    });
}

// A refusal goes to an operation of its own, while failure and silence share "jcbBillingStatus"
// with success and differ from it by code "1". Only a success goes through `deliver` and is
// consumed.
void TwmPlugin::report(ServiceOutcome outcome, const PracticeOrder& order) const {
    if (outcome != ServiceOutcome::success)
        return send(outcome == ServiceOutcome::refusal ? "jcbAAResult" : "jcbBillingStatus",
                    toJson(ValueMap{{"code", "1"}, {"productID", order.productId}}));
    deliver(order, "jcbBillingStatus",
            toJson(ValueMap{
                {"code", "0"}, {"transid", concat(order.id, ':', order.signature())}, {"productID", order.productId}}));
}

void TStorePlugin::initActivity(std::string_view activity, std::string_view operation) const {
    send("AndroidLog", concat(activity, '.', operation));
}

void TStorePlugin::initAPLib(std::string_view appId, std::string_view, int) const {
    send("AndroidLog", concat("Ready for ", appId));
}

// Leaves a paid order owned. The game has to call `sendItemUseWrapper` once it has handed out the
// goods.
void TStorePlugin::popPurchaseDlgWrapper(const std::string& productId) const {
    const auto finish = [*this](ServiceOutcome outcome, const PracticeOrder& order) {
        report(outcome == ServiceOutcome::success, order.productId);
    };
    store.purchase(productId, {nullptr, finish});
}

void TStorePlugin::sendItemAuthWrapper(const std::string& productId) const {
    askStore([*this, productId](bool answered) {
        const auto isIt = [&](const PracticeOrder& order) { return order.productId == productId; };
        // Ownership is looked up when the answer comes. A store that doesn't answer gives the same
        // report as a product that isn't owned.
        report(answered && std::ranges::any_of(store.ownedOrders(), isIt), productId);
    });
}

// Makes one request for each order, so a product that is owned twice is reported twice. With no
// orders the host gets no message.
void TStorePlugin::sendItemWholeAuthWrapper() const {
    for (const PracticeOrder& order : store.ownedOrders()) sendItemAuthWrapper(order.productId);
}

void TStorePlugin::sendItemUseWrapper(const std::string& productId) const {
    // Uses up one order only: a product that was paid twice needs two calls. Without a matching
    // order nothing happens.
    for (const PracticeOrder& order : store.ownedOrders())
        if (order.productId == productId) return store.consume(order.id);
}

// The failure carries no argument, so the host can't tell from it which product was meant.
void TStorePlugin::report(bool succeeded, const std::string& productId) const {
    if (succeeded) send("PurchaseSuccessful", productId);
    else World::send(host, "RequestFailed");
}

void AppleStorePlugin::queryProducts(std::string_view productIds) const {
    List<std::string> prices;
    // The entry for "gems.499" is "gems.499:US$4.99:US$". Ids without a price are left out, and
    // the query still counts as a success.
    for (const std::string& id : split(productIds, "@"))
        if (const std::string price = PracticeStore::priceOf(id); !price.empty())
            prices.add(concat(id, ':', price, ":US$"));
    askStore([*this, prices](bool answered) {
        if (answered) send("QueryProductSuccess", join(prices, "@"));
        else send("QueryProductFailed", "no answer");
    });
}

void AppleStorePlugin::purchase(const std::string& productId) const {
    const auto finish = [*this](ServiceOutcome outcome, const PracticeOrder& order) {
        // The signature joins the record before encoding, so the host receives a single Base64
        // text with order id, product id and signature.
        ValueMap receipt = recordOf(order);
        receipt["signature"] = order.signature();
        if (outcome == ServiceOutcome::success) deliver(order, "PurchaseSuccessful", encoded(receipt));
        else World::send(host, "PurchaseFailed");
    };
    store.purchase(productId, {nullptr, finish});
}

} // namespace engine
