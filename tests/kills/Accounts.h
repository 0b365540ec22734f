#pragma once

#include <cstdint>
#include <filesystem>

/// What the client tells the test, also when it is killed right afterwards.
struct AccountReport {
    enum class Kind {
        /// A player is there, be it after the start or after a change of accounts.
        loaded,
        /// The player is about to win coins, and has won them.
        winning,
        won
    };

    Kind kind;
    char account[64] = {};
    std::int64_t coins = 0;
};

/// Whose account at the games service opens a game of its own.
constexpr const char* accountOwner = "Kim";

/// Plays the whole game on the device in that folder. The player wins coins, and goes from one account to the other.
void changeAccountsUntilKilled(const std::filesystem::path& device, int port, int pipe, unsigned seed);
