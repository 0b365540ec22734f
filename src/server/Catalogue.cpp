/*
 * Turns a store configuration into the document that the game shows, the promises that a purchase
 * can name, and the rewards of a product. The constructor first converts the value of each offer
 * for the player's level, and the methods count on that. Sales have no fixed dates but repeat by
 * the hour, so which one holds is worked out anew from the time that the caller gives. Amounts go
 * through one share in hundredths, so what is shown and what is given agree.
 */
#include "server/Catalogue.h"

#include "proto/Amount.h"
#include "proto/Reward.h"
#include "server/Date.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>

namespace server {

namespace {

using nlohmann::json;
using Offer = proto::StoreConfig::Offer;
using Sale = proto::StoreConfig::Sale;

constexpr std::int64_t hourMs = 3'600'000;
/// A game that is open goes on to show the sale for some seconds.
constexpr std::int64_t lastLook = 10'000;

/// While a sale holds.
struct Period {
    const Sale* sale;
    std::int64_t start;
    std::int64_t end;
};

/// When the sale is on then, or else next.
Period nextPeriod(const Sale& sale, std::int64_t from) {
    const std::int64_t every = sale.everyHours * hourMs, length = sale.hours * hourMs;
    // With a sale every 24 hours from hour 18 that lasts 6 hours, hour 20 goes back to the start
    // at 18. By hour 25 that one has ended, at 24, so the next starts at 42.
    const std::int64_t last = from - (from - sale.fromHour * hourMs) % every;
    const std::int64_t start = from < last + length ? last : last + every;
    return {&sale, start, start + length};
}

/// Which sale of the currency holds from then on, or comes next. Of several at once, the one that gives most holds.
std::optional<Period> nextSale(const std::vector<Sale>& sales, const std::string& currency, std::int64_t from) {
    std::vector<Period> periods;
    for (const Sale& sale : sales)
        if (sale.currency == currency)
            periods.push_back(nextPeriod(sale, from));
    if (periods.empty())
        return {};
    // Sales that are already on count as starting at the given time, so they tie and the larger
    // percentage decides. Otherwise the earliest start does.
    Period next = std::ranges::min(periods, {}, [from](const Period& period) {
        return std::pair(std::max(period.start, from), -period.sale->morePercent);
    });
    // A better sale can only start later than the chosen one, or it would have been chosen itself.
    // So it cuts that one short: 20 percent from hour 0 to 48 ends at 24 when 50 percent starts
    // then.
    for (const Period& other : periods)
        if (other.sale->morePercent > next.sale->morePercent)
            next.end = std::min(next.end, other.start);
    return next;
}

/// How much one gets, in hundredths of what the offer itself gives.
constexpr int wholeShare = 100;
int shareWith(const Sale& sale) {
    return wholeShare + sale.morePercent;
}

int shareAt(std::int64_t time, const std::vector<Sale>& sales, const std::string& currency) {
    const auto next = nextSale(sales, currency, time);
    return next && next->start <= time ? shareWith(*next->sale) : wholeShare;
}

std::int64_t offered(const Offer& offer, int share) {
    // Dividing last drops a fraction only once: 333 at a share of 150 gives 499.
    return proto::sumOf({.name = offer.currency, .value = offer.value}) * share / 100;
}

Promise promiseOf(const Offer& offer, int share) {
    const std::int64_t amount = offered(offer, share);
    const char* const currency = offer.currency == proto::coinsName ? "COINS" : "DIAMONDS";
    return {
        .productId = offer.product,
        .name = fmt::format("{} {}", offer.currency, amount),
        .rewards = {.rewards = {{.walletReward = proto::WalletReward{.amount = amount, .currencyType = currency}}}}};
}

// What is free grows with the share: 20 percent at a share of 150 becomes 120 * 150 / 100 - 100,
// which is 80.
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
        // From here on the value is that of the level, so later methods need no bets.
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
    // The game goes by the last one that concerns an offer, so what comes first is added last.
    std::map<std::string, std::int64_t> ends;
    for (const Sale& one : _configuration.sales) {
        std::int64_t& end = ends[one.currency];
        // Each round goes on where the last one for this currency ended, so two sales of it give
        // two periods in a row. One is sure to be found, since this sale has the currency itself.
        Period next = *nextSale(_configuration.sales, one.currency, std::max(now, end));
        // A sale that goes on after a better one interrupted it still has its old start, so it is
        // shown from where the better one ended.
        next.start = std::max(next.start, end);
        end = next.end;
        json reduced = json::array();
        for (const Offer& offer : _configuration.offers)
            if (offer.currency == one.currency)
                reduced.push_back(describe(offer, shareWith(*next.sale)));
        const json described{
            {"id", next.sale->id},
            {"startDate", dateText(next.start / 1000)},
            {"endDate", dateText(next.end / 1000)},
            {"client_versions", {{{"platform", "ALL"}, {"minVersion", "0.0.0"}, {"maxVersion", "99.0.0"}}}},
            {"items", reduced}};
        sales.insert(sales.begin(), described);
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
        // A sale that ended 4 seconds ago still counts by the earlier look, one that has just
        // begun by the later, and the larger share wins.
        const int share = std::max(shareAt(time, _configuration.sales, offer.currency),
                                   shareAt(time - lastLook, _configuration.sales, offer.currency));
        return promiseOf(offer, share).rewards;
    }
    return {};
}

} // namespace server
