/*
 * Checks how the pay table groups the combinations of a machine by symbol and in which order it
 * lists the symbols, with a small description built in memory.
 */
#include "brisnel/slots/paytable/PayTablePages.h"

#include <gtest/gtest.h>

using namespace brisnel;

namespace {

std::shared_ptr<const proto::MachineModeDescription> makeMachine() {
    auto machine = std::make_shared<proto::MachineModeDescription>();
    for (const char* id : {"s10", "s02", "x01", "w01", "b01", "w02"})
        machine->symbolSet.emplace_back().id = id;
    // The combinations have no list of symbols, so the count and the symbol can come only from the
    // id: "5_s02" is five of s02.
    const auto add = [&](const char* id, std::vector<proto::AwardDescription> awards) {
        proto::SymbolCombinationDescription& combination = machine->symbolCombos.emplace_back();
        combination.id = id;
        combination.award = std::move(awards);
    };
    add("3_s02", {{.awardId = "coins", .delta = 20}});
    // Coins come second here, so taking the first award would give 7 instead of 500.
    add("5_s02", {{.awardId = "xp", .delta = 7}, {.awardId = "coins", .delta = 500}});
    add("4_s02", {{.awardId = "coins", .delta = 100}});
    add("3_b01", {{.awardId = "free_spins", .delta = 8}});
    return machine;
}

TEST(PayTable, ListsWhatEachSymbolPays) {
    using Pays = std::vector<PayTableSymbolComboPay>;
    // Pays are sorted by falling count, whatever the order asked for. A combination without coins
    // stays with 0, and an id that the machine doesn't know is left out.
    const auto pays = PayTableSymbolComboPayUtils::createSymbolComboPaysBySymbolId(
        {"3_s02", "5_s02", "4_s02", "3_b01", "3_unknown"}, MachineModeDescriptionModel(makeMachine()));
    ASSERT_EQ(pays.size(), 2u);
    EXPECT_EQ(pays.at("s02"), (Pays{{5, 500}, {4, 100}, {3, 20}}));
    EXPECT_EQ(pays.at("b01"), (Pays{{3, 0}}));
}

TEST(PayTable, BeginsWithTheWildSymbols) {
    // The wilds come first, w02 before w01, and the others follow by the alphabet.
    EXPECT_EQ(PayTableSymbolComboPayUtils::sortedSymbolIds(MachineModeDescriptionModel(makeMachine())),
              (std::vector<std::string>{"w02", "w01", "b01", "s02", "s10", "x01"}));
}

} // namespace
