/*
 * Builds the products and sales for one client from the server's JSON document, and answers
 * look-ups in them. The constructor reads the offers first and then the sales, since a sale is
 * applied to products that are already there. Prices come afterwards through
 * updateWithDevicePrices, which also drops what the device's store doesn't know. Look-ups hand out
 * the catalogue's own product objects, so a later price or sale shows in them too. A required
 * entry that is missing throws out of the constructor.
 */
#include "brisnel/store/purchase/StoreCatalog.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/model/BuildConfigModel.h"
#include "platform/core/Log.h"
#include "sorbel/core/DateUtils.h"
#include "sorbel/core/Numbers.h"
#include "sorbel/core/ServerTime.h"
#include "sorbel/core/TextUtils.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <cctype>
#include <charconv>

namespace brisnel {
namespace {

using nlohmann::json;

bool isSameWord(std::string_view one, std::string_view other) {
    // The parameter is unsigned because std::tolower is undefined for negative values other than
    // EOF, which a plain char may hold.
    const auto lower = [](unsigned char letter) { return std::tolower(letter); };
    return std::ranges::equal(one, other, {}, lower, lower);
}

/// What an object lacks is an empty list.
const json& listIn(const json& object, const char* name) {
    static const json none = json::array();
    const auto entry = object.find(name);
    return entry == object.end() ? none : *entry;
}

std::optional<ProductReward> readReward(const json& item) {
    if (!item.contains("rewards"))
        return {};
    const json& rewards = item["rewards"];
    if (rewards.empty()) {
        logError("parseRewards no costs found.");
        return {};
    }
    if (rewards.size() > 1)
        logError("parseRewards multiple costs found. Only the first will be used.");
    // Type and value are joined with a space, such as "COINS 5000", because ProductReward::of
    // parses that form. It is also the form in which a promise is read back from a saved purchase.
    // A missing value counts as 0.
    return ProductReward::of(fmt::format("{} {}", rewards.at(0).at("type").get<std::string>(),
                                         rewards.at(0).value("value", std::int64_t())));
}

StoreProductImpl::Terms readTerms(const json& item) {
    return {.reward = readReward(item),
            .highlight = item.value("item_highlight_text", ""),
            .icon = item.value("icon", ""),
            .percentageFree = item.value("percentage_free", 0)};
}

/// What the ids of a platform stand under.
const char* keyOf(ClientPlatform platform) {
    // The platform's numeric value is the index, so the order here must follow the enumeration.
    constexpr const char* keys[] = {"", "IOS", "GOOGLE", "KINDLE"};
    return keys[static_cast<int>(platform)];
}

StoreCatalog::Product readProduct(const json& offer, const json& document, const StoreCatalog::Client& client) {
    const auto product = create<StoreProductImpl>();
    product->id = offer.at("id");
    product->terms = readTerms(offer);
    const json& ids = document.at("platformItemIds");
    // A product without an entry here, or without an id for the region, is still offered, but has
    // no platform id. An entry that lacks the client's platform throws.
    if (const auto own = ids.find(product->id); own != ids.end()) {
        const json& regions = own->at(keyOf(client.platform));
        const char* const region = client.region == DevicePlatformRegion::REST_OF_WORLD ? "ROW_ID" : "NA_ID";
        if (regions.contains(region))
            product->platformProductId = regions[region];
    }
    return product;
}

bool isFor(const json& audience, const StoreCatalog::Client& client) {
    const std::string platform = audience.at("platform");
    if (!isSameWord(platform, "ALL") && platform != nameOf(client.platform))
        return false;
    const std::int32_t version = versionNumber(client.version);
    // Both bounds are included.
    return versionNumber(audience.value("minVersion", "")) <= version &&
           version <= versionNumber(audience.value("maxVersion", ""));
}

} // namespace

ProductReward ProductReward::of(const std::string& promise) {
    const std::size_t gap = promise.find(' ');
    const std::string currency = promise.substr(0, gap);
    // Coins are divided by proto::coin, and other currencies are taken as they are. The promise
    // itself is kept unchanged, so it can be parsed again with the same result.
    const double unit = isSameWord(currency, CommonIdentifiers::AWARD_COINS) ? proto::coin : 1;
    return {currency, parseNumber(promise.substr(gap + 1)) / unit, promise};
}

std::int32_t versionNumber(const std::string& version) {
    // Each part takes three decimal digits: "2.15.3" goes from 2 to 2015 to 2015003. Numbers
    // compare properly only between versions with equally many parts, each below 1000, as "2.15"
    // gives just 2015. A part that doesn't start with a digit counts as 0. The sum is unsigned
    // because signed overflow would be undefined.
    std::uint32_t number = 0;
    for (const std::string& part : split(version, '.')) {
        std::uint32_t value = 0;
        std::from_chars(part.data(), part.data() + part.size(), value);
        number = number * 1000 + value;
    }
    return static_cast<std::int32_t>(number);
}

StoreCatalog::StoreCatalog(const json& document, const Client& client)
    : _isLoaded(true), _topBet(document.value("topBet", std::int64_t())) {
    for (const json& offer : document.at("purchasableItems").at("items"))
        _products.push_back(readProduct(offer, document, client));
    for (const json& sale : listIn(document, "sales"))
        addSale(sale, client);
}

void StoreCatalog::addSale(const json& sale, const Client& client) {
    const json& items = listIn(sale, "items");
    // A sale is about a currency if its flag says so, or if at least one of its items gives that
    // currency.
    const auto isAbout = [&](const char* flag, std::string_view currency) {
        return sale.value(flag, false) || std::ranges::any_of(items, [&](const json& item) {
                   const auto reward = readReward(item);
                   return reward && isSameWord(reward->currency, currency);
               });
    };
    const StoreSale window{.start = parseW3CDTF(sale.at("startDate").get<std::string>()),
                           .end = parseW3CDTF(sale.at("endDate").get<std::string>()),
                           .containsCoins = isAbout("coin_price_sale", CommonIdentifiers::AWARD_COINS),
                           .containsDiamonds = isAbout("diamond_price_sale", CommonIdentifiers::AWARD_DIAMONDS)};
    const json& audiences = sale.at("client_versions");
    if (std::ranges::none_of(audiences, [&](const json& audience) { return isFor(audience, client); }))
        return;
    // Sales for this client are kept whether they are over, on or still to come, as findSaleEnd
    // checks the time itself.
    _sales.push_back(window);
    const double now = ServerTime::instance().time();
    // A sale that starts within soonMs is applied ahead, so the products already have its terms
    // when it begins. One that ends exactly now is left out.
    if (window.start <= now + soonMs && now < window.end)
        applySale(items, window, now);
}

void StoreCatalog::applySale(const json& items, const StoreSale& sale, double now) {
    for (const json& item : items) {
        StoreProductImpl::Terms terms = readTerms(item);
        // The id alone isn't enough: both sides need a reward, and in the same currency, spelled
        // alike. An item that fits no product is skipped.
        const auto isMeant = [&](const Product& product) {
            return product->terms.reward && terms.reward && product->terms.reward->currency == terms.reward->currency &&
                   item.at("id") == product->id;
        };
        const auto found = std::ranges::find_if(_products, isMeant);
        if (found == _products.end())
            continue;
        (*found)->setSale(sale.start, sale.end, std::move(terms));
        (*found)->setSaleNow(now);
    }
}

StoreCatalog::Product StoreCatalog::getProductWithId(const std::string& id) const {
    const auto found = std::ranges::find(_products, id, [](const Product& product) { return product->id; });
    return found == _products.end() ? nullptr : *found;
}

StoreCatalog::Product StoreCatalog::getProductWithDevicePlatformId(const std::string& id) const {
    // A product without a platform id has an empty optional, which equals no string, so it isn't
    // found even by an empty id.
    const auto found =
        std::ranges::find(_products, id, [](const Product& product) { return product->platformProductId; });
    return found == _products.end() ? nullptr : *found;
}

StoreCatalog::Products StoreCatalog::getProductsWithMatchingTag(const std::string& currency) const {
    Products matching;
    std::ranges::copy_if(_products, std::back_inserter(matching), [&](const Product& product) {
        return product->terms.reward && isSameWord(product->terms.reward->currency, currency);
    });
    return matching;
}

std::optional<double> StoreCatalog::findSaleEnd(double now, bool isPremiumCurrency) const {
    // If several sales overlap, the first in the document's order decides, not the one that ends
    // last.
    const auto found = std::ranges::find_if(_sales, [&](const StoreSale& sale) {
        return sale.isOnAt(now) && (isPremiumCurrency ? sale.containsDiamonds : sale.containsCoins);
    });
    return found == _sales.end() ? std::nullopt : std::optional(found->end);
}

bool StoreCatalog::updateWithDevicePrices(const DevicePrices& prices) {
    // Unpriced products must go before the loop below, where at() would throw for them. Those
    // without a platform id stay, and their price isn't touched. With three platform ids and
    // prices for two, one product is erased and the answer is false.
    const std::size_t numUnknown = std::erase_if(_products, [&](const Product& product) {
        return product->platformProductId && !prices.contains(*product->platformProductId);
    });
    for (const Product& product : _products)
        if (product->platformProductId)
            product->price = prices.at(*product->platformProductId);
    return numUnknown == 0;
}

} // namespace brisnel
