/*
 * Gives the shared store three faces, one for each platform's extension. The constructors register
 * the functions that the game calls; these look up products, ask the player or finish a purchase
 * by the methods of Billing. Answers go back as status events, through report() and the tellOf
 * methods. The stores differ in event names, in the shape of the JSON, and in whether a purchase
 * is finished by its order id or by its receipt.
 */
#include "platform/billing/Stores.h"

#include "platform/runtime/Device.h"

#include <nlohmann/json.hpp>

namespace platform {
namespace {

using nlohmann::json;

/// What the App Store says of a transaction that has come to nothing. It has an identifier all the same.
std::string endedTransaction(const std::string& productId) {
    // The outer list has one object, as the game expects a list also for a single transaction:
    // "gems" gives the identifier "ended-gems".
    return json::array({{{"identifier", "ended-" + productId}, {"productIdentifier", productId}}}).dump();
}

/// What Google Play says of a purchase.
std::string purchaseText(const std::string& data, const std::string& signature) {
    // The data goes in as a string, not as nested JSON, so that the game gets back the very text
    // that was signed.
    return json{{"purchaseData", data}, {"purchaseSignature", signature}}.dump();
}

} // namespace

GooglePlayBilling::GooglePlayBilling() {
    constexpr int googlePlay = 2;
    add("init", [this] { report(isOffline ? "BillingServiceUnavailable" : "Initialized"); });
    add("isKindle", [] { return Device::current().profile == Device::Profile::amazon; });
    add("getPlatform", [] { return googlePlay; });
    add("getProductInfo", [this](const std::string& ids) {
        constexpr const char* noConnection = "2";
        if (isOffline)
            return report("DeviceCatalogLoadError", noConnection);
        // Starts as an array, so that with no known product the text is "[]" and not "null".
        json prices = json::array();
        for (const Product& product : find(ids))
            prices.push_back({{"itemId", product.id}, {"price", product.priceText()}});
        report("DeviceCatalogUpdated", prices.dump());
    });
    // Returns nothing of the outcome, which comes as an event: at once if the question can't be
    // asked, otherwise after the player's answer.
    add("purchaseItem", [this](const std::string& id, const std::string& account, const std::string& promise) {
        ask(id, {account, promise});
    });
    // Gives the oldest unfinished purchase alone, or an empty text when there is none. The next
    // one shows up once this one is finished.
    add("getUnconsumedPurchases", [] {
        const std::vector<Purchase> all = unfinished();
        return all.empty() ? "" : purchaseText(all.front().data, all.front().signature);
    });
    add("finishPurchase", [](const std::string& orderId) { finish(orderId); });
    // Comes last, when all functions are there for a game that calls one in response.
    report("Constructed");
}

void GooglePlayBilling::tellOfPurchase(const Purchase& purchase) {
    // The first event carries the purchase, the second only closes it; a purchase told twice sends
    // both twice.
    report("PurchaseComplete", purchaseText(purchase.data, purchase.signature));
    report("PurchaseEnd");
}

AppStoreBilling::AppStoreBilling() {
    add("requestProductDetails", [this](const std::string& ids) {
        if (isOffline)
            return report("ProductDetailsFailed", ids);
        json details = json::array();
        // The price goes out as a number with its locale, so that the game formats it; the other
        // two stores send finished text.
        for (const Product& product : find(ids))
            details.push_back({{"identifier", product.id},
                               {"price", product.price},
                               {"priceLocale", Device::current().formatLocale}});
        // Fails only if ids were asked for and none is known. With one known out of two, the list
        // has that one; an empty request succeeds with an empty list.
        if (details.empty() && !ids.empty())
            report("ProductDetailsFailed", ids);
        else
            report("ProductDetailsSucceeded", details.dump());
    });
    add("startTransaction", [this](const std::string& id, const std::string& account, const std::string& promise) {
        ask(id, {account, promise});
    });
    // Success is also reported for an "ended-" identifier, which matches no order in the ledger,
    // so the game can finish failed and cancelled transactions in the same way.
    add("finishTransaction", [this](const std::string& orderId) {
        finish(orderId);
        report("FinishSucceeded");
    });
    // After the functions are registered, since a game that is told of a purchase will want to
    // call finishTransaction.
    redeliver();
}

void AppStoreBilling::tellOfPurchase(const Purchase& purchase) {
    report("TransactionsSucceeded", json::array({{{"identifier", purchase.orderId},
                                                  {"productIdentifier", purchase.productId},
                                                  {"account", purchase.account},
                                                  {"promise", purchase.promise},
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
    add("loadItemData", [this](const std::string& skus) {
        if (isOffline)
            return report("ItemDataFailed", "No connection");
        json items = json::array();
        for (const Product& product : find(skus))
            items.push_back({{"sku", product.id}, {"price", product.priceText()}});
        report("ItemDataLoaded", items.dump());
    });
    add("purchase", [this](const std::string& sku, const std::string& account, const std::string& promise) {
        // Checked here because ask() would tell of an unknown product as a plain failure, while
        // this store has an event of its own for it.
        if (find(sku).empty())
            report("SkuInvalid", sku);
        else
            ask(sku, {account, promise});
    });
    add("finishPurchase", [](const std::string& receipt) { finish(receipt); });
    add("getUserId", [] { return "test-user"; });
    report("SdkAvailable");
    redeliver();
}

// What goes out as purchaseToken is the whole receipt, data and signature together, and not the
// sale's field of that name. The game hands the same text to finishPurchase, where finish()
// compares it with each receipt.
void AmazonBilling::tellOfPurchase(const Purchase& purchase) {
    report("PurchaseSucceeded", json::array({{{"sku", purchase.productId},
                                              {"account", purchase.account},
                                              {"promise", purchase.promise},
                                              {"purchaseToken", purchase.receipt()}}})
                                    .dump());
}

} // namespace platform
