#pragma once

#include "proto/runtime/Message.h"

// What the store sells and gives. The catalogue that the game shows is a JSON document; of these messages it reads the
// rewards of a purchase.

namespace proto {

// Rewards.

struct WalletReward : Message<WalletReward> {
    /// Hundredths of a coin, or whole diamonds.
    REQUIRED(int64, amount, 1);
    /// "COINS" or "DIAMONDS".
    REQUIRED(string, currencyType, 2);
    OPTIONAL(string, description, 3);
};

struct EnergyReward : Message<EnergyReward> {
    REQUIRED(int32, amount, 1);
};

struct ChanceOutcome : Message<ChanceOutcome> {
    REQUIRED(int32, amount, 1);
    REQUIRED(string, currencyType, 2);
    REQUIRED(int32, weight, 3);
};

struct ChanceReward : Message<ChanceReward> {
    REPEATED(ChanceOutcome, outcomes, 1);
};

struct CollectibleReward : Message<CollectibleReward> {
    OPTIONAL(int32, count, 1);
};

struct Reward : Message<Reward> {
    OPTIONAL(WalletReward, walletReward, 1);
    OPTIONAL(EnergyReward, energyReward, 2);
    OPTIONAL(ChanceReward, chanceReward, 3);
    OPTIONAL(CollectibleReward, collectibleReward, 4);
};

/// The answer to a receipt that the server has verified: what was bought.
struct RewardList : Message<RewardList> {
    REPEATED(Reward, rewards, 1);
    /// It was credited before, and the client has loaded a wallet that has it.
    OPTIONAL(bool, isInWallet, 2);
};

// The catalogue.

/// By what id a platform's store sells a product in a region.
struct PlatformProductId : Message<PlatformProductId> {
    enum Platform : int32 { IOS = 1, ANDROID_GOOGLE = 2, ANDROID_AMAZON = 3, UNKNOWN = 4 };
    enum Region : int32 { US = 1, REST_OF_WORLD = 2 };

    REQUIRED(string, id, 1);
    REQUIRED(Platform, platform, 2);
    REQUIRED(Region, region, 3);
};

struct Cost : Message<Cost> {
    REQUIRED(string, currency, 1);
    REQUIRED(int32, price, 2);
};

struct Upgrade : Message<Upgrade> {
    REQUIRED(int32, level, 1);
    REQUIRED(string, currency, 2);
    REQUIRED(int32, price, 3);
    OPTIONAL(string, customField, 4);
};

struct Product : Message<Product> {
    REQUIRED(string, id, 1);
    REPEATED(PlatformProductId, platformProductIds, 2);
    REPEATED(Cost, costs, 3);
    REPEATED(Reward, rewards, 4);
    OPTIONAL(string, description, 5);
    OPTIONAL(bool, consumable, 6);
    OPTIONAL(int32, useCount, 7);
    OPTIONAL(bool, giftable, 8);
    OPTIONAL(int64, startDate, 9);
    OPTIONAL(int64, endDate, 10);
    OPTIONAL(bool, onSale, 11);
    OPTIONAL(string, minClientVersionSupported, 12);
    OPTIONAL(bool, consumeImmediately, 13);
    OPTIONAL(string, tags, 14);
    OPTIONAL(string, customField, 15);
    OPTIONAL(string, reportedCurrency, 16);
    OPTIONAL(double, reportedPrice, 17);
    REPEATED(Upgrade, upgrades, 18);
    OPTIONAL(int64, endSaleDate, 19);
};

struct StoreCatalog : Message<StoreCatalog> {
    REQUIRED(int64, lastUpdated, 1);
    REPEATED(Product, products, 2);
};

// What a player owns.

struct InventoryItem : Message<InventoryItem> {
    REQUIRED(string, itemId, 1);
    REQUIRED(int32, remainingUseCount, 2);
    OPTIONAL(int32, upgradeableLevel, 3);
    OPTIONAL(string, customField, 4);
};

struct UserInventory : Message<UserInventory> {
    REQUIRED(int64, lastUpdated, 1);
    REPEATED(InventoryItem, items, 2);
};

} // namespace proto
