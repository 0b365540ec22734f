#include "server/Catalogue.h"

#include "proto/Reward.h"
#include "server/Amount.h"
#include "server/Date.h"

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
int shareWith(const Sale& sale) {
    return 100 + sale.morePercent;
}

std::int64_t offered(const Offer& offer, int share) {
    return amountOf({.name = offer.currency, .value = offer.value}) * share / 100;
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
    for (Offer& offer : _configuration.offers)
        offer.value = proto::rewardAt(bets, level, {.name = offer.currency, .value = offer.value}).value;
}

json Catalogue::document(std::int64_t now) const {
    json items = json::array(), ids = json::object(), sales = json::array();
    for (const Offer& offer : _configuration.offers) {
        items.push_back(describe(offer, 100));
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

std::optional<proto::RewardList> Catalogue::rewardsOf(const std::string& productId, std::int64_t time) const {
    for (const Offer& offer : _configuration.offers) {
        if (offer.product != productId)
            continue;
        int share = 100;
        for (const Sale& sale : _configuration.sales)
            if (sale.currency == offer.currency && time < lastWindow(sale, time).end + lastLook)
                share = shareWith(sale);
        const char* const currency = offer.currency == "coins" ? "COINS" : "DIAMONDS";
        const proto::Reward reward{.walletReward =
                                       proto::WalletReward{.amount = offered(offer, share), .currencyType = currency}};
        return proto::RewardList{.rewards = {reward}};
    }
    return {};
}

} // namespace server
