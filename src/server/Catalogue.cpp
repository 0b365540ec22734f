#include "server/Catalogue.h"

#include "proto/Reward.h"
#include "server/Amount.h"
#include "server/Date.h"

namespace server {

namespace {

using nlohmann::json;

constexpr std::int64_t hourMs = 3'600'000;
/// A game that is open goes on to show the sale for some seconds.
constexpr std::int64_t patience = 10'000;

struct Window {
    std::int64_t start;
    std::int64_t end;
};

/// When the sale began for the last time.
Window lastWindow(const json& sale, std::int64_t now) {
    const std::int64_t period = sale.at("everyHours").get<std::int64_t>() * hourMs;
    const std::int64_t first = sale.at("fromHour").get<std::int64_t>() * hourMs;
    const std::int64_t start = now - (now - first) % period;
    return {start, start + sale.at("hours").get<std::int64_t>() * hourMs};
}

Window currentOrNextWindow(const json& sale, std::int64_t now) {
    const Window last = lastWindow(sale, now);
    return now < last.end ? last : lastWindow(sale, now + sale.at("everyHours").get<std::int64_t>() * hourMs);
}

/// How much one gets, in hundredths of what the offer itself gives.
int shareWith(const json& sale) {
    return 100 + sale.at("morePercent").get<int>();
}

std::int64_t offered(const json& offer, int share) {
    return offer.at("amount").get<std::int64_t>() * share / 100;
}

json describe(const json& offer, int share) {
    return {{"id", offer.at("id")},
            {"rewards", {{{"type", offer.at("currency")}, {"value", offered(offer, share)}}}},
            {"percentage_free", (100 + offer.at("percentFree").get<int>()) * share / 100 - 100},
            {"item_highlight_text", offer.value("highlight", "")},
            {"icon", offer.at("id")}};
}

} // namespace

Catalogue::Catalogue(json configuration, const proto::BrisnelConfig& bets, std::uint32_t level)
    : _configuration(std::move(configuration)), _topBet(proto::topBetAt(bets, level)) {
    for (json& offer : _configuration.at("offers"))
        offer["amount"] =
            amountOf(proto::rewardAt(bets, level, {.name = offer.at("currency"), .value = offer.at("value")}));
}

json Catalogue::document(std::int64_t now) const {
    json items = json::array(), ids = json::object(), sales = json::array();
    for (const json& offer : _configuration.at("offers")) {
        items.push_back(describe(offer, 100));
        // The product has the same id everywhere.
        for (const char* platform : {"IOS", "GOOGLE", "KINDLE"})
            for (const char* region : {"NA_ID", "ROW_ID"})
                ids[offer.at("id").get<std::string>()][platform][region] = offer.at("product");
    }
    for (const json& sale : _configuration.at("sales")) {
        const Window window = currentOrNextWindow(sale, now);
        json reduced = json::array();
        for (const json& offer : _configuration.at("offers"))
            if (offer.at("currency") == sale.at("currency"))
                reduced.push_back(describe(offer, shareWith(sale)));
        sales.push_back(
            {{"id", sale.at("id")},
             {"startDate", dateText(window.start / 1000)},
             {"endDate", dateText(window.end / 1000)},
             {"client_versions", {{{"platform", "ALL"}, {"minVersion", "0.0.0"}, {"maxVersion", "99.0.0"}}}},
             {"items", reduced}});
    }
    return {{"topBet", _topBet}, {"purchasableItems", {{"items", items}}}, {"platformItemIds", ids}, {"sales", sales}};
}

std::optional<proto::RewardList> Catalogue::rewardsOf(const std::string& productId, std::int64_t time) const {
    for (const json& offer : _configuration.at("offers")) {
        if (offer.at("product") != productId)
            continue;
        int share = 100;
        for (const json& sale : _configuration.at("sales"))
            if (sale.at("currency") == offer.at("currency") && time < lastWindow(sale, time).end + patience)
                share = shareWith(sale);
        const char* const currency = offer.at("currency") == "coins" ? "COINS" : "DIAMONDS";
        const proto::Reward reward{.walletReward =
                                       proto::WalletReward{.amount = offered(offer, share), .currencyType = currency}};
        return proto::RewardList{.rewards = {reward}};
    }
    return {};
}

} // namespace server
