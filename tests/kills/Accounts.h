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
        won,
        /// The player has just asked for the other game.
        choosing
    };

    Kind kind;
    char account[64] = {};
    std::int64_t coins = 0;
};

/// Whose account at the games service opens a game of its own, and the same one by Facebook.
constexpr const char* accountOwner = "Kim";
constexpr const char* accountOwnerAtFacebook = "5001";
/// Who has another one.
constexpr const char* otherPlayer = "Robin";
constexpr const char* otherPlayerAtFacebook = "5002";

/// Plays the whole game on the device in that folder. The player wins coins, and goes from one account to the other,
/// while the networks refuse, forget and fall silent, or have somebody else signed in.
void changeAccountsUntilKilled(const std::filesystem::path& device, int port, int pipe, unsigned seed);
