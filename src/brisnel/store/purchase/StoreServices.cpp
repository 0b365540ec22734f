/*
 * Picks the store that fits the device and turns what it reports into calls of one
 * IStoreServiceListener. A native extension raises a status with a code and a text; onStatus looks
 * up the handler that the service's constructor registered for that code, and the handler reads
 * the text and tells the listener. Steps that no extension event reports, such as the construction
 * of the App Store and Amazon services, are answered from a timer through answerLater. The
 * services keep the listener by reference, so it must outlive them.
 */
#include "brisnel/store/purchase/StoreServices.h"

#include "brisnel/common/analytics/AnalyticsService.h"
#include "exchange/Base64.h"
#include "platform/context/Injector.h"
#include "platform/core/Log.h"
#include "platform/runtime/Currency.h"
#include "platform/runtime/Device.h"
#include "platform/runtime/Error.h"
#include "platform/runtime/Timer.h"
#include "sorbel/core/BuildGlobalProperties.h"
#include "sorbel/core/Numbers.h"
#include "sorbel/core/TextUtils.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <cmath>

namespace brisnel {
namespace {

using nlohmann::json;

/// What a service that has nothing to wait for takes to answer, in milliseconds.
constexpr double answerDelay = 50;

// The answer comes from a timer and not within the call, so a constructor can use this before its
// caller holds the service. The arguments are copied into the callback, since the caller's locals
// are gone by then. Their types follow from the listener's method alone, because decay_t keeps the
// compiler from deducing them a second time.
template <class... Arguments>
void answerLater(const Object& service, IStoreServiceListener& listener,
                 void (IStoreServiceListener::*answer)(Arguments...), std::decay_t<Arguments>... arguments) {
    after(answerDelay, bound(&service, [&listener, answer, arguments...] { (listener.*answer)(arguments...); }));
}

/// What the answers of Google's billing mean.
const std::map<std::string, const char*> catalogErrors = {
    {"1", "User pressed back or canceled a dialog"},
    {"3", "Billing is not available. Also, please check that you have a Google account activated"},
    {"4", "Requested product is not available for purchase"},
    {"5", "Application is not correctly signed or properly set up for In-app Billing in Google Play"},
    {"6", "Fatal error during the API action"},
    {"7", "Failure to purchase since item is already owned"},
    {"8", "Failure to consume since item is not owned"},
};

std::string describeCatalogError(const std::string& code) {
    // A code that isn't in the table, such as "2", gives an empty text; the listener is still told
    // of the failure.
    const auto known = catalogErrors.find(code);
    return known == catalogErrors.end() ? "" : known->second;
}

/// In the currency of the device's country.
DevicePrice localPrice(const std::string& formatted, double amount) {
    return {formatted, currencyOf(Device::current().formatLocale), amount};
}

struct FixedPrice {
    const char* id;
    double amount;
};
// DefaultStoreService answers with this whole table, in US dollars, whichever products were asked
// for.
constexpr FixedPrice fixedPrices[] = {
    {"com.ombrix.mtx.100101", 99.99}, {"com.ombrix.mtx.100102", 49.99}, {"com.ombrix.mtx.100103", 19.99},
    {"com.ombrix.mtx.100104", 9.99},  {"com.ombrix.mtx.100105", 4.99},  {"com.ombrix.mtx.100106", 1.99},
    {"com.ombrix.mtx.100107", 99.99}, {"com.ombrix.mtx.100108", 49.99}, {"com.ombrix.mtx.100109", 19.99},
    {"com.ombrix.mtx.100110", 9.99},  {"com.ombrix.mtx.100111", 4.99},  {"com.ombrix.mtx.100112", 1.99},
    {"com.ombrix.mtx.100113", 79.99}, {"com.ombrix.mtx.100114", 29.99}, {"com.ombrix.mtx.100115", 14.99},
    {"com.ombrix.mtx.100116", 7.99},  {"com.ombrix.mtx.100117", 2.99},  {"com.ombrix.mtx.100118", 0.99},
    {"com.ombrix.mtx.100119", 4.99},  {"com.ombrix.mtx.100120", 9.99},  {"com.ombrix.mtx.100121", 19.99},
};

// The purchase is JSON within JSON: the outer object holds the signature and, as a string, the
// signed text, which is parsed again for the order and the product. A missing order, product or
// signature throws, while a missing account or promise becomes empty.
PurchaseSaveObject readGooglePurchase(const std::string& purchase) {
    const json complete = json::parse(purchase);
    // The signature is for the text as it is.
    const std::string data = complete.at("purchaseData");
    const json sold = json::parse(data);
    // The receipt carries the original text and not a dump of the parsed object, because nlohmann
    // sorts the keys when it writes, and the signature would no longer match.
    const json receipt{{"receipt", exchange::base64(data)}, {"receiptSignature", complete.at("purchaseSignature")}};
    return {receipt.dump(), sold.at("orderId"), sold.at("productId"), sold.value("account", ""),
            sold.value("promise", "")};
}

} // namespace

double amountInPrice(const std::string& price) {
    // Both searches give npos when nothing is found, which is cut down to the length. A text
    // without digits so leaves an empty number, and a price that ends in a digit is taken to its
    // end.
    const std::size_t start = std::min(price.find_first_of("0123456789"), price.size());
    const std::size_t end = std::min(price.find_first_not_of("0123456789.,", start), price.size());
    std::string number = price.substr(start, end - start);
    // The last mark sets off the fraction, unless it sets off thousands.
    constexpr std::size_t groupSize = 3;
    const std::size_t mark = number.find_last_of(".,");
    // In "1.234,50" two digits follow the last mark, so it begins the fraction and the result is
    // 1234.5. In "1,234" three follow, so the mark only groups and the result is 1234.
    const bool hasFraction = mark != std::string::npos && number.size() - mark - 1 != groupSize;
    // The letter holds the place of the fraction's mark while the other marks are erased:
    // "1,234.50" becomes "1,234f50", then "1234f50", then "1234.50".
    if (hasFraction)
        number[mark] = 'f';
    std::erase_if(number, [](char letter) { return letter == '.' || letter == ','; });
    std::ranges::replace(number, 'f', '.');
    return number.empty() ? 0 : parseNumber(number);
}

std::shared_ptr<IStoreService> createStoreService(IStoreServiceListener& listener) {
    try {
        // iOS is settled first, so the Google Play extension is never opened there.
        if (BuildGlobalProperties::isIOS())
            return create<IOSStoreService>(listener);
        // The Google Play service is made even on an Amazon device, as it is its extension that
        // can tell which of the two this is. On a Kindle it is given up for the Amazon service.
        const auto googlePlay = create<AndroidStoreService>(listener);
        if (googlePlay->isKindle())
            return create<KindleStoreService>(listener);
        return googlePlay;
    } catch (const std::exception& error) {
        // An extension that can't be opened ends here, since the constructors throw. The game goes
        // on with a service that shows prices and refuses purchases.
        logWarn("Unable to initialize ANE, will not be able to purchase anything from the device store "
                "catalog. {}",
                error.what());
        return create<DefaultStoreService>(listener);
    }
}

ExtensionStoreService::ExtensionStoreService(const char* extensionId, IStoreServiceListener& listener)
    : _store(Extension::open(extensionId)), _listener(listener) {
    // This must come before the subscription, which would otherwise go through a null pointer.
    if (!_store)
        throw Error(fmt::format("Could not create extension context for package: {}, qualifiedName: ", extensionId));
    // The handlers are registered by the derived constructors, which run after this one, so a
    // status that came before them would count as unknown.
    _store->status.add(bound<&ExtensionStoreService::onStatus>(this));
}

void ExtensionStoreService::initialize() {
    answerLater(*this, _listener, &IStoreServiceListener::storeServiceInitializedResponse);
}

// The code is taken by value because its first letter is raised here: "purchaseFailed" and
// "PurchaseFailed" reach the same handler. The cast to unsigned char is needed because toupper is
// undefined for negative values.
void ExtensionStoreService::onStatus(std::string code, const std::string& level) {
    if (!code.empty())
        code[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(code[0])));
    try {
        const auto handler = _handlers.find(code);
        if (handler == _handlers.end())
            throw Error("The store has an unknown status: " + code);
        // What a handler throws, for instance on JSON that lacks a field, is logged with its code
        // and then passed on to whoever raised the status.
        handler->second(level);
    } catch (const std::exception& error) {
        logWarn("{}: {}", code, error.what());
        throw;
    }
}

// ---- Google Play

AndroidStoreService::AndroidStoreService(IStoreServiceListener& listener)
    : Described("com.ombrix.sorbel.mtx", listener) {
    // The handlers outlive this constructor. Capturing the parameter by reference is fine for
    // that, since it refers to the listener itself and not to a local.
    hear("Constructed", [&](auto&) { listener.storeServiceConstructedResponse(); });
    // The platform is none until this event. It is set before the listener is told, so that the
    // listener can already ask for it.
    hear("Initialized", [&](auto&) {
        _platform = static_cast<ClientPlatform>(store().call("getPlatform").integer());
        listener.storeServiceInitializedResponse();
    });
    hear("BillingServiceUnavailable", [&](auto&) { listener.billingServiceUnavailableResponse(); });
    hear("DeviceCatalogUpdated", [this](const std::string& items) { onDeviceCatalogUpdated(items); });
    hear("DeviceCatalogLoadError",
         [&](const std::string& code) { listener.storeCatalogFailedResponse(describeCatalogError(code)); });
    hear("PurchaseComplete",
         [&](const std::string& purchase) { listener.purchaseSuccessfulResponse(readGooglePurchase(purchase)); });
    hear("PurchaseFailed",
         [&](const std::string& reason) { listener.purchaseFailedResponse("Could not purchase product: " + reason); });
    hear("PurchaseCancelled", [&](auto&) { listener.purchaseCanceledResponse(); });
    // How the purchase has ended is told besides.
    hear("PurchaseEnd", [](auto&) {});
}

void AndroidStoreService::onDeviceCatalogUpdated(const std::string& items) {
    StoreCatalog::DevicePrices prices;
    // The store gives the price as text only, so "$4.99" is kept for display and 4.99 is read out
    // of it. Should an item come twice, the later one counts.
    for (const json& item : json::parse(items)) {
        const std::string price = item.at("price");
        prices[item.at("itemId")] = localPrice(price, amountInPrice(price));
    }
    listener().storeCatalogResponse(prices);
}

// The try covers the whole body, so a failing extension call and an unreadable purchase both end
// as no purchase, after they have been reported. A caller can't tell them from a store with
// nothing left over.
std::optional<PurchaseSaveObject> AndroidStoreService::findUnfinishedPurchase() try {
    const std::string purchase = store().call("getUnconsumedPurchases").text();
    if (purchase.empty())
        return {};
    return readGooglePurchase(purchase);
} catch (const std::exception& error) {
    Shared<AnalyticsService>()->submitEventWithAutoParameters("error_unconsumed_local_purchase", {"timestamp"});
    logError("The store's unconsumed purchase can't be read: {}", error.what());
    return {};
}

// ---- App Store

IOSStoreService::IOSStoreService(IStoreServiceListener& listener) : Described("com.ombrix.appstore", listener) {
    hear("ProductDetailsSucceeded", [this](const std::string& products) { onProductDetails(products); });
    // One event can name several products, and the listener hears of a failure once for each.
    hear("ProductDetailsFailed", [&](const std::string& ids) {
        for (const std::string& id : split(ids))
            listener.storeCatalogFailedResponse("Get store catalog failure on item: " + id);
    });
    hear("TransactionsSucceeded", [this](const std::string& transactions) { onTransactionsSucceeded(transactions); });
    hear("TransactionsCancelled", finishing([&](auto&) { listener.purchaseCanceledResponse(); }));
    hear("TransactionsFailed", finishing([&](const std::string& orderId) {
             listener.purchaseFailedResponse("Transaction failure on order: " + orderId);
         }));
    // Nothing is left to do, but without a handler onStatus would throw for an unknown status.
    hear("FinishSucceeded", [](auto&) {});
    answerLater(*this, listener, &IStoreServiceListener::storeServiceConstructedResponse);
}

void IOSStoreService::onProductDetails(const std::string& products) {
    StoreCatalog::DevicePrices prices;
    for (const json& product : json::parse(products)) {
        // Here the price is a number with a locale of its own, so the text and the currency follow
        // the product and not the device.
        const double price = product.at("price");
        const std::string locale = product.at("priceLocale");
        prices[product.at("identifier")] = {formatPrice(price, locale), currencyOf(locale), price};
    }
    listener().storeCatalogResponse(prices);
}

void IOSStoreService::onTransactionsSucceeded(const std::string& transactions) {
    // Unlike those that fail or are cancelled, these transactions aren't finished here. That is
    // left to a later finishPurchase with the same identifier.
    for (const json& transaction : json::parse(transactions))
        listener().purchaseSuccessfulResponse({transaction.at("receipt"), transaction.at("identifier"),
                                               transaction.at("productIdentifier"), transaction.value("account", ""),
                                               transaction.value("promise", "")});
}

ExtensionStoreService::Handler IOSStoreService::finishing(std::function<void(const std::string&)> tell) {
    return [this, tell = std::move(tell)](const std::string& transactions) {
        for (const json& transaction : json::parse(transactions)) {
            const std::string orderId = transaction.at("identifier");
            // Finishing comes before telling, so a listener that throws can't leave this
            // transaction open. The transactions after it in the list would not be reached,
            // though.
            finishPurchase(orderId);
            tell(orderId);
        }
    };
}

// ---- Amazon Appstore

KindleStoreService::KindleStoreService(IStoreServiceListener& listener)
    : Described("com.ombrix.amazonstore", listener) {
    hear("SdkAvailable", [](auto&) { logDebug("The store is available"); });
    hear("ItemDataLoaded", [this](const std::string& items) { onItemData(items); });
    hear("ItemDataFailed", [&](const std::string& reason) {
        listener.storeCatalogFailedResponse("Get store catalog failure on item: " + reason);
    });
    hear("PurchaseSucceeded", [this](const std::string& receipts) { onPurchaseSucceeded(receipts); });
    hear("PurchaseFailed",
         [&](const std::string& sku) { listener.purchaseFailedResponse("Transaction failure on item: " + sku); });
    hear("SkuInvalid", [](const std::string& sku) { logWarn("sku was invalid: {}", sku); });
    answerLater(*this, listener, &IStoreServiceListener::storeServiceConstructedResponse);
}

void KindleStoreService::onItemData(const std::string& items) {
    StoreCatalog::DevicePrices prices;
    for (const json& item : json::parse(items)) {
        const std::string price = item.at("price");
        // A bare number such as "4.99" is written out in the manner of the device's locale. Text
        // that doesn't parse as a number gives NaN; it is shown as it came, and amountInPrice
        // finds the amount.
        const double number = parseNumber(price);
        prices[item.at("sku")] = std::isnan(number)
                                     ? localPrice(price, amountInPrice(price))
                                     : localPrice(formatPrice(number, Device::current().formatLocale), number);
    }
    listener().storeCatalogResponse(prices);
}

void KindleStoreService::onPurchaseSucceeded(const std::string& receipts) {
    for (const json& receipt : json::parse(receipts)) {
        const json& token = receipt.at("purchaseToken");
        // The proof needs the user's id beside the token. The token also serves as the order id,
        // by which the purchase is finished later.
        const json proof{{"userId", store().call("getUserId").text()}, {"purchaseToken", token}};
        listener().purchaseSuccessfulResponse(
            {proof.dump(), token, receipt.at("sku"), receipt.value("account", ""), receipt.value("promise", "")});
    }
}

// ---- No store

DefaultStoreService::DefaultStoreService(IStoreServiceListener& listener) : _listener(listener) {
    answerLater(*this, _listener, &IStoreServiceListener::storeServiceConstructedResponse);
}

void DefaultStoreService::initialize() {
    answerLater(*this, _listener, &IStoreServiceListener::storeServiceInitializedResponse);
}

void DefaultStoreService::requestProductInfo(const std::string&) {
    // The requested ids are ignored. An amount of 4.99 is shown as "$$$$4.99", which sets these
    // prices apart from those of a real store.
    StoreCatalog::DevicePrices prices;
    for (const auto& [id, amount] : fixedPrices)
        prices[id] = {fmt::format("$$$${}", amount), "USD", amount};
    answerLater(*this, _listener, &IStoreServiceListener::storeCatalogResponse, prices);
}

void DefaultStoreService::requestPurchaseProduct(const std::string& platformProductId, const std::string&,
                                                 const std::string&) {
    // The listener hears nothing of this; the caller gets the exception at once.
    throw Error("called requestPurchaseProduct in DefaultStoreService for product: " + platformProductId + "???????");
}

} // namespace brisnel
