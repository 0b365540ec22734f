#include "platform/billing/Stores.h"

#include "platform/runtime/Device.h"

#include <nlohmann/json.hpp>

namespace platform {
namespace {

using nlohmann::json;

/// What the App Store says of a transaction that has come to nothing. It has an identifier all the same.
std::string endedTransaction(const std::string& productId) {
    return json::array({{{"identifier", "ended-" + productId}, {"productIdentifier", productId}}}).dump();
}

/// What Google Play says of a purchase.
std::string purchaseText(const std::string& data, const std::string& signature) {
    return json{{"purchaseData", data}, {"purchaseSignature", signature}}.dump();
}

} // namespace

GooglePlayBilling::GooglePlayBilling() {
    constexpr int googlePlay = 2;
    add("init", 0, [this](auto) -> Value {
        report("Initialized");
        return {};
    });
    add("isKindle", 0, [](auto) -> Value { return Device::current().profile == Device::Profile::amazon; });
    add("getPlatform", 0, [](auto) -> Value { return googlePlay; });
    add("getProductInfo", 1, [this](std::span<const Value> arguments) -> Value {
        tellPrices(arguments[0].text());
        return {};
    });
    add("purchaseItem", 2, [this](std::span<const Value> arguments) -> Value {
        ask(arguments[0].text(), arguments[1].text());
        return {};
    });
    add("getUnconsumedPurchases", 0, [](auto) -> Value {
        const std::vector<Purchase> all = unfinished();
        return all.empty() ? "" : purchaseText(all.front().data, all.front().signature);
    });
    add("finishPurchase", 1, [](std::span<const Value> arguments) -> Value {
        finish(arguments[0].text());
        return {};
    });
    report("Constructed");
}

void GooglePlayBilling::tellPrices(const std::string& ids) {
    json prices = json::array();
    for (const Product& product : find(ids))
        prices.push_back({{"itemId", product.id}, {"price", product.priceText()}});
    report("DeviceCatalogUpdated", prices.dump());
}

void GooglePlayBilling::tellOfPurchase(const Purchase& purchase) {
    report("PurchaseComplete", purchaseText(purchase.data, purchase.signature));
    report("PurchaseEnd");
}

void GooglePlayBilling::tellOfFailure(const std::string&) {
    report("PurchaseFailed");
}

void GooglePlayBilling::tellOfCancel(const std::string&) {
    report("PurchaseCancelled");
}

AppStoreBilling::AppStoreBilling() {
    add("requestProductDetails", 1, [this](std::span<const Value> arguments) -> Value {
        tellDetails(arguments[0].text());
        return {};
    });
    add("startTransaction", 2, [this](std::span<const Value> arguments) -> Value {
        ask(arguments[0].text(), arguments[1].text());
        return {};
    });
    add("finishTransaction", 1, [this](std::span<const Value> arguments) -> Value {
        finish(arguments[0].text());
        report("FinishSucceeded");
        return {};
    });
    redeliver();
}

void AppStoreBilling::tellDetails(const std::string& ids) {
    json details = json::array();
    for (const Product& product : find(ids))
        details.push_back(
            {{"identifier", product.id}, {"price", product.price}, {"priceLocale", Device::current().formatLocale}});
    if (details.empty() && !ids.empty())
        report("ProductDetailsFailed", ids);
    else
        report("ProductDetailsSucceeded", details.dump());
}

void AppStoreBilling::tellOfPurchase(const Purchase& purchase) {
    report("TransactionsSucceeded", json::array({{{"identifier", purchase.orderId},
                                                  {"productIdentifier", purchase.productId},
                                                  {"account", purchase.account},
                                                  {"receipt", purchase.receipt()}}})
                                        .dump());
}

void AppStoreBilling::tellOfFailure(const std::string& productId) {
    report("TransactionsFailed", endedTransaction(productId));
}

void AppStoreBilling::tellOfCancel(const std::string& productId) {
    report("TransactionsCancelled", endedTransaction(productId));
}

AmazonBilling::AmazonBilling() {
    add("loadItemData", 1, [this](std::span<const Value> arguments) -> Value {
        tellItemData(arguments[0].text());
        return {};
    });
    add("purchase", 2, [this](std::span<const Value> arguments) -> Value {
        const std::string& sku = arguments[0].text();
        if (find(sku).empty())
            report("SkuInvalid", sku);
        else
            ask(sku, arguments[1].text());
        return {};
    });
    add("finishPurchase", 1, [](std::span<const Value> arguments) -> Value {
        for (const Purchase& purchase : unfinished())
            if (purchase.receipt() == arguments[0].text())
                finish(purchase.orderId);
        return {};
    });
    add("getUserId", 0, [](auto) -> Value { return "test-user"; });
    report("SdkAvailable");
    redeliver();
}

void AmazonBilling::tellItemData(const std::string& skus) {
    json items = json::array();
    for (const Product& product : find(skus))
        items.push_back({{"sku", product.id}, {"price", product.priceText()}});
    report("ItemDataLoaded", items.dump());
}

void AmazonBilling::tellOfPurchase(const Purchase& purchase) {
    report("PurchaseSucceeded",
           json::array(
               {{{"sku", purchase.productId}, {"account", purchase.account}, {"purchaseToken", purchase.receipt()}}})
               .dump());
}

void AmazonBilling::tellOfFailure(const std::string& productId) {
    report("PurchaseFailed", productId);
}

} // namespace platform
