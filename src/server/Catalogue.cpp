#include "server/Catalogue.h"

#include "proto/Reward.h"
#include "server/Amount.h"
#include "server/Date.h"

#include <fmt/format.h>

namespace server {

namespace {

using nlohmann::json;
using Offer = proto::StoreConfig::Offer;
using Sale = proto::StoreConfig::Sale;

constexpr std::int64_t hourMs = 3'600'000;
/// A game that is open goes on to show the sale for some seconds.
constexpr std::int64_t lastLook = 10'000;

struct Window {
    std::int64_t start;
    std::int64_t end;
};

/// When the sale began for the last time.
Window lastWindow(const Sale& sale, std::int64_t now) {
    const std::int64_t start = now - (now - sale.fromHour * hourMs) % (sale.everyHours * hourMs);
    return {start, start + sale.hours * hourMs};
}

Window currentOrNextWindow(const Sale& sale, std::int64_t now) {
    const Window last = lastWindow(sale, now);
    return now < last.end ? last : lastWindow(sale, now + sale.everyHours * hourMs);
}

/// How much one gets, in hundredths of what the offer itself gives.
constexpr int wholeShare = 100;
int shareWith(const Sale& sale) {
    return wholeShare + sale.morePercent;
}

std::int64_t offered(const Offer& offer, int share) {
    return amountOf({.name = offer.currency, .value = offer.value}) * share / 100;
}

Promise promiseOf(const Offer& offer, int share) {
    const std::int64_t amount = offered(offer, share);
    const char* const currency = offer.currency == proto::coinsName ? "COINS" : "DIAMONDS";
    return {
        .productId = offer.product,
        .name = fmt::format("{} {}", offer.currency, amount),
        .rewards = {.rewards = {{.walletReward = proto::WalletReward{.amount = amount, .currencyType = currency}}}}};
}

json describe(const Offer& offer, int share) {
    return {{"id", offer.id},
            {"rewards", {{{"type", offer.currency}, {"value", offered(offer, share)}}}},
            {"percentage_free", (100 + offer.percentFree) * share / 100 - 100},
            {"item_highlight_text", offer.highlight},
            {"icon", offer.id}};
}

} // namespace

Catalogue::Catalogue(proto::StoreConfig configuration, const proto::BrisnelConfig& bets, std::uint32_t level)
    : _configuration(std::move(configuration)), _topBet(proto::topBetAt(bets, level)) {
    for (Offer& offer : _configuration.offers) {
        offer.value = proto::rewardAt(bets, level, {.name = offer.currency, .value = offer.value}).value;
        if (offered(offer, wholeShare) <= 0)
            throw std::runtime_error("The offer " + offer.id + " gives nothing.");
    }
}

json Catalogue::document(std::int64_t now) const {
    json items = json::array(), ids = json::object(), sales = json::array();
    for (const Offer& offer : _configuration.offers) {
        items.push_back(describe(offer, wholeShare));
        // The product has the same id everywhere.
        for (const char* platform : {"IOS", "GOOGLE", "KINDLE"})
            for (const char* region : {"NA_ID", "ROW_ID"})
                ids[offer.id][platform][region] = offer.product;
    }
    for (const Sale& sale : _configuration.sales) {
        const Window window = currentOrNextWindow(sale, now);
        json reduced = json::array();
        for (const Offer& offer : _configuration.offers)
            if (offer.currency == sale.currency)
                reduced.push_back(describe(offer, shareWith(sale)));
        sales.push_back(
            {{"id", sale.id},
             {"startDate", dateText(window.start / 1000)},
             {"endDate", dateText(window.end / 1000)},
             {"client_versions", {{{"platform", "ALL"}, {"minVersion", "0.0.0"}, {"maxVersion", "99.0.0"}}}},
             {"items", reduced}});
    }
    return {{"topBet", _topBet}, {"purchasableItems", {{"items", items}}}, {"platformItemIds", ids}, {"sales", sales}};
}

std::vector<Promise> Catalogue::promises() const {
    std::vector<Promise> all;
    for (const Offer& offer : _configuration.offers) {
        all.push_back(promiseOf(offer, wholeShare));
        for (const Sale& sale : _configuration.sales)
            if (sale.currency == offer.currency)
                all.push_back(promiseOf(offer, shareWith(sale)));
    }
    return all;
}

std::optional<proto::RewardList> Catalogue::rewardsOf(const std::string& productId, std::int64_t time) const {
    for (const Offer& offer : _configuration.offers) {
        if (offer.product != productId)
            continue;
        int share = wholeShare;
        for (const Sale& sale : _configuration.sales)
            if (sale.currency == offer.currency && time < lastWindow(sale, time).end + lastLook)
                share = shareWith(sale);
        return promiseOf(offer, share).rewards;
    }
    return {};
}

} // namespace server
