#include "game/platform/billing/Checkout.h"

void AppStore::ApplyPrice(List<Product>& products, std::string_view entry) {
    const List<std::string> fields = split(entry, ":");
    if (fields.size() < 3) return;
    Product* product = products.findIf([&](const Product& listed) { return listed.ID == fields[0]; });
    if (!product) return;

    product->PriceString = fields[1];
    if (fields.hasIndex(3)) product->PriceType = fields[3];
    std::string number = fields[1];
    std::erase_if(number, [&signs = fields[2]](char c) { return c == ' ' || signs.find(c) != std::string::npos; });
    // A comma before the last two digits is the decimal sign; any other separates thousands.
    if (number.size() > 3 && number[number.size() - 3] == ',') {
        std::erase(number, '.');
        number[number.size() - 3] = '.';
    }
    std::erase(number, ',');
    if (const std::optional<float> price = parseFloat(number)) product->Price = *price;
    else logWarning("The price \"", fields[1], "\" of ", product->ID, " holds no number.");
}

bool Checkout::Begin(const List<AppStore::Product>& products, std::string_view productID,
                     const AppStoreCallBack::PurchaseHanlder& onAnswer) {
    const auto* product = products.findIf([&](const AppStore::Product& listed) { return listed.ID == productID; });
    if (IsBuying() || !product) {
        logWarning(productID, IsBuying() ? " can't be bought while another purchase runs." : " isn't on sale.");
        if (onAnswer) onAnswer({}, BillingError::purchaseFailed);
        return false;
    }
    transactingProduct = *product;
    m_onAnswer = onAnswer;
    return true;
}

bool Checkout::Succeed(Platforms platform, const Receipt& receipt, std::string data) {
    nonVerifiedTransactions.add({platform, DateTime::utcNow(), transactingProduct, std::move(data)});
    return Answer(receipt, "");
}

void Checkout::Fail(const std::string& error, const Receipt& receipt) { Answer(receipt, error); }

bool Checkout::Answer(const Receipt& receipt, const std::string& error) {
    transactingProduct.reset();
    const AppStoreCallBack::PurchaseHanlder onAnswer = std::exchange(m_onAnswer, {});
    return onAnswer && onAnswer(receipt, error);
}

void Checkout::AnswerQueries(const std::string& error) {
    for (const AppStoreCallBack::QueryHanlder& onAnswer : std::exchange(m_queries, {})) onAnswer.callIfSet(error);
}
