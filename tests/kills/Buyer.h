#pragma once

#include "platform/runtime/Device.h"

#include <ctime>
#include <filesystem>
#include <set>
#include <string>

/// What the client tells the test, also when it is killed right afterwards.
struct BuyerReport {
    enum class Kind {
        /// The player is there.
        loaded,
        /// The player is about to pay, and has paid for an order.
        paying,
        paid,
        /// Nothing waits any more, and this is in the player's wallet.
        settled
    };

    Kind kind;
    int buyer;
    char orderId[40] = {};
    double diamonds = 0;
};

/// Two players share a device. What they buy again and again gives this much.
constexpr int numBuyers = 2;
constexpr double startDiamonds = 50, diamondsBought = 50;
/// On the first of January 2030, at half past three, long before the next sale of diamonds. The device has the same
/// date as the server, since its offers show what they are sold for then.
constexpr std::time_t hourWithoutSale = 1'893'468'600;

struct BuyerSettings {
    /// Below it lies the storage of the device, too.
    std::filesystem::path folder;
    platform::Device::Profile profile;
    /// Who begins. Others may go on in the same run of the game.
    int buyer;
    /// Buys nothing, but waits for what was bought, and ends.
    bool isCalm;
};

/// Runs the part of the game that sells, without a screen.
void buyUntilKilled(const BuyerSettings& settings, int port, int pipe, unsigned seed);

/// The orders that the device's store has sold and that the game hasn't finished.
std::set<std::string> unfinishedOrders(const std::filesystem::path& folder);
