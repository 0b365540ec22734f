#pragma once

#include "proto/runtime/Message.h"

// The player's record, of which the game reads the wallets.

namespace proto {

struct GuestPlayer : Message<GuestPlayer> {
    REQUIRED(string, username, 1);
};

struct FacebookPlayer : Message<FacebookPlayer> {
    REQUIRED(string, facebookId, 1);
    REQUIRED(string, facebookUsername, 2);
    REPEATED(string, friends, 3);
};

struct Energy : Message<Energy> {
    REQUIRED(double, maxValue, 1);
    REQUIRED(double, currentValue, 2);
    REQUIRED(int64, timeToNextRefresh, 3);
    REQUIRED(int64, currentTimestamp, 4);
    REQUIRED(double, growthRate, 5);
};

struct Wallet : Message<Wallet> {
    /// Hundredths of a coin, or whole diamonds. Every server sends it.
    OPTIONAL(int64, balance, 1);
    /// "COINS" or "DIAMONDS".
    REQUIRED(string, currencyType, 2);
};

struct BasePlayer : Message<BasePlayer> {
    REPEATED(string, fields, 1);
    REQUIRED(string, orxId, 2);
    OPTIONAL(GuestPlayer, guestPlayer, 3);
    OPTIONAL(FacebookPlayer, facebookPlayer, 4);
    OPTIONAL(Energy, energy, 5);
    REPEATED(Wallet, wallets, 6);
};

} // namespace proto
