#include "server/requests/store/Receipts.h"

#include "engine/core/Base64.h"

namespace server::store {

namespace {

std::optional<PracticeOrder> ifSigned(const PracticeOrder& order, std::string_view signature) {
    return order.signature() == signature ? std::optional(order) : std::nullopt;
}

Value decodedRecord(const Sheet& receipt) {
    const Result<std::string> json = fromBase64(receipt.text("code"));
    const Result<Value> record = parseJson(json ? *json : "");
    return record ? *record : Value();
}

PracticeOrder orderIn(const Value& record) { return {record["orderId"].text(), record["productId"].text()}; }

/// Its proof is "the market's product id:signature", and that id is the game's with a prefix.
std::optional<PracticeOrder> hamiOrderOf(const Sheet& receipt) {
    const List<std::string> proof = split(receipt.text("authReceipt"), ":");
    const std::string id = receipt.text("trans_id"), productId = receipt.text("productID");
    if (proof.size() != 2 || !proof[0].ends_with('.' + productId) || !ifSigned({id, proof[0]}, proof[1]))
        return std::nullopt;
    return PracticeOrder{id, productId};
}

std::optional<PracticeOrder> twmOrderOf(const Sheet& receipt) {
    const List<std::string> proof = split(receipt.text("trans_id"), ":");
    return proof.size() == 2 ? ifSigned({proof[0], receipt.text("productID")}, proof[1]) : std::nullopt;
}

} // namespace

std::optional<PracticeOrder> orderOf(const Sheet& receipt) {
    const std::string store = receipt.text("store");
    if (store == "cht") return hamiOrderOf(receipt);
    if (store == "twm") return twmOrderOf(receipt);
    const Value record = decodedRecord(receipt);
    if (store == "googleplay") return ifSigned(orderIn(record), receipt.text("sign"));
    return store == "applestore" ? ifSigned(orderIn(record), record["signature"].text()) : std::nullopt;
}

} // namespace server::store
