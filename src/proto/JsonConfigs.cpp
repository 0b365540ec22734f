/*
 * Fills the configurations of the store, the tournaments and the push messages from parsed JSON,
 * and refuses what breaks their rules. Each constructor reads inside readOrExplain, which turns
 * the library's exceptions into Error. Lists go through readAll, whose callback makes one entry
 * and runs the checks that concern it; a failure there becomes an EntryError with the list's name
 * and the entry's index. A constructor that returns has therefore passed its checks.
 */
#include "proto/JsonConfigs.h"

#include "proto/Award.h"

#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include <charconv>

namespace proto {

namespace {

using nlohmann::json;

/// Something comes back after so long, or takes so long.
std::int64_t duration(const json& entry, const char* name) {
    constexpr std::int64_t longest = 1'000'000;
    // A fraction is cut off before the test, so 1.5 counts as 1 and 0.5 is refused.
    const auto length = entry.at(name).get<std::int64_t>();
    if (length < 1 || length > longest)
        throw Error(fmt::format("{} has to be from 1 to {}", name, longest));
    return length;
}

std::string currency(const json& entry) {
    const std::string name = entry.at("currency");
    if (name != coinsName && name != diamondsName)
        throw Error(fmt::format("there is no currency \"{}\"", name));
    return name;
}

/// Each prize begins where the one before ends, and nobody pays more than all.
void checkPrizes(const std::vector<PrizeShare>& prizes) {
    constexpr double all = 1, rounding = 1e-6;
    double paid = 0;
    for (std::size_t number = 0, next = 1; number < prizes.size(); ++number) {
        const PrizeShare& prize = prizes[number];
        // The share is paid once for each rank: ranks 2 to 3 at 0.2 add 0.4. Beginning with the
        // double 1. keeps the subtraction from wrapping, whatever integers the ranks are.
        paid += prize.share * (1. + prize.maxRank - prize.minRank);
        // The first prize has to begin at rank 1, and neither gaps nor overlaps pass: after ranks
        // 1 to 3, only a minRank of 4 does.
        if (prize.minRank != next || prize.maxRank < prize.minRank)
            throw EntryError(fmt::format("the prize of rank {} comes next", next), "prizes", number);
        // Shares such as 0.1 have no exact double, so a sum meant to be 1 can come out slightly
        // above it.
        if (paid > all + rounding)
            throw EntryError("the shares are more than all", "prizes", number);
        next = prize.maxRank + 1;
    }
}

/// Only coins are worth more to those who bet more.
std::string worth(const json& entry) {
    constexpr double most = 1e10;
    const bool isCoins = currency(entry) == coinsName;
    const std::string text = entry.at("value");
    double amount = 0;
    const auto [rest, problem] = std::from_chars(text.data(), text.data() + text.size(), amount);
    // What from_chars didn't use, up to the end of the text, is the unit: "2.5 topBets" leaves "
    // topBets", with its space.
    const std::string unit = rest;
    if (problem != std::errc() || amount <= 0 || amount > most || !(unit.empty() || (isCoins && unit == " topBets")))
        throw Error(fmt::format("\"{}\" is {}", text,
                                isCoins ? "neither an amount nor a number of top bets" : "no number of diamonds"));
    return text;
}

/// A sale is over before it comes back.
void checkSale(const StoreConfig::Sale& sale) {
    // A sale may run past the end of its period: everyHours 24 with fromHour 20 and hours 8
    // passes.
    if (sale.fromHour < 0 || sale.fromHour >= sale.everyHours || sale.hours > sale.everyHours)
        throw Error(fmt::format("fromHour and hours don't fit into {} hours", sale.everyHours));
}

/// Each tournament is over before the next one begins, and the last one before the period is.
void checkStarts(const TournamentSeries& series) {
    if (series.slots.empty() || series.starts.empty())
        throw Error("it needs slots and starts");
    // Beginning at 0 also refuses a negative first start. With minutes 60 and everyMinutes 120,
    // the starts 0 and 60 pass, since one may begin just when another ends.
    std::int64_t end = 0;
    for (const std::int64_t start : series.starts) {
        if (start < end)
            throw Error(fmt::format("a start at {} comes before the end at {}", start, end));
        end = start + series.minutes;
    }
    if (end > series.everyMinutes)
        throw Error(fmt::format("the last one ends at {}, which is after everyMinutes", end));
}

/// Makes something of each entry of a list.
template <class Read>
auto readAll(const json& document, const char* name, Read read) {
    std::vector<decltype(read(document))> all;
    for (const json& entry : document.at(name)) {
        try {
            all.push_back(read(entry));
        } catch (const std::exception& problem) {
            // The failed entry wasn't appended, so the size is its index, counted from 0.
            throw EntryError(problem.what(), name, all.size());
        }
    }
    return all;
}

/// The library names what is missing, or of another kind.
template <class Read>
void readOrExplain(Read read) {
    // Only the library's exceptions are caught here; an EntryError passes through and keeps its
    // list and index.
    try {
        read();
    } catch (const json::exception& problem) {
        throw Error(problem.what());
    }
}

} // namespace

StoreConfig::StoreConfig(const json& document) {
    readOrExplain([&] {
        offers = readAll(document, "offers", [](const json& offer) {
            return Offer{.id = offer.at("id"),
                         .product = offer.at("product"),
                         .currency = currency(offer),
                         .value = worth(offer),
                         .percentFree = offer.at("percentFree"),
                         .highlight = offer.value("highlight", "")};
        });
        // Offers are required, but sales can be left out. This leaves only the lambda.
        if (!document.contains("sales"))
            return;
        sales = readAll(document, "sales", [](const json& entry) {
            const Sale sale{.id = entry.at("id"),
                            .currency = currency(entry),
                            .morePercent = entry.at("morePercent"),
                            .everyHours = duration(entry, "everyHours"),
                            .fromHour = entry.at("fromHour"),
                            .hours = duration(entry, "hours")};
            checkSale(sale);
            return sale;
        });
    });
}

TournamentsConfig::TournamentsConfig(const json& document) {
    readOrExplain([&] {
        const auto prizes = readAll(document, "prizes", [](const json& prize) {
            return PrizeShare{
                .minRank = prize.at("minRank"), .maxRank = prize.at("maxRank"), .share = prize.at("share")};
        });
        // Checked before any series is read, because all of them are given this same table.
        checkPrizes(prizes);
        series = readAll(document, "series", [&](const json& entry) {
            const TournamentSeries one{.id = entry.at("id"),
                                       .slots = entry.at("slots"),
                                       .everyMinutes = duration(entry, "everyMinutes"),
                                       .starts = entry.at("starts"),
                                       .minutes = duration(entry, "minutes"),
                                       .players = entry.at("players"),
                                       .weight = entry.at("weight"),
                                       .people = document.at("people"),
                                       .betsInPool = document.at("betsInPool"),
                                       .prizes = prizes};
            checkStarts(one);
            return one;
        });
    });
}

PushMessagesConfig::PushMessagesConfig(const json& document) {
    readOrExplain([&] { texts = document.get<decltype(texts)>(); });
    // Each text needs ENG_US, whatever other languages it has. The text's own name takes the place
    // of a list's, with 0 as the index.
    for (const auto& [name, translations] : texts)
        if (!translations.contains("ENG_US"))
            throw EntryError("there is no text in ENG_US", name, 0);
}

} // namespace proto
