#pragma once

#include <cstdint>
#include <optional>

/// What the test follows of a player.
struct Player {
    std::int64_t coins = 0;
    std::int64_t diamonds = 0;
    std::int64_t cards = 0;
    /// Unopened ones.
    std::int64_t packs = 0;
    std::int64_t level = 0;
    std::int64_t points = 0;
    /// What is left of them at a machine.
    std::int64_t freeSpins = 0;
    /// When the timed bonus was collected; 0 when it is there.
    std::int64_t bonusTime = 0;

    bool operator==(const Player&) const = default;
};

/// A change of it. A new level sets the points as well, so the order of the changes counts. One that the player has
/// passed already changes neither.
struct Change {
    Player gain;
    std::optional<std::int64_t> level = {};
    std::optional<std::int64_t> bonusTime = {};

    Player appliedTo(Player player) const {
        player.coins += gain.coins;
        player.diamonds += gain.diamonds;
        player.cards += gain.cards;
        player.packs += gain.packs;
        player.freeSpins += gain.freeSpins;
        player.bonusTime = bonusTime.value_or(player.bonusTime);
        if (!level) {
            player.points += gain.points;
        } else if (*level > player.level) {
            player.level = *level;
            player.points = gain.points;
        }
        return player;
    }
};

/// What the client tells the test, also when it is killed right afterwards.
struct Report {
    enum class Kind {
        /// The player as the server has it.
        loaded,
        /// The client is about to record a change, and has recorded it.
        begun,
        done
    };

    Kind kind;
    Player player = {};
    Change change = {};
};
