#pragma once

#include "proto/Award.h"

// The collections of cards: what they consist of, how the cards are dealt, and what they look like.

namespace proto {

struct CollectiblesCardConfig : Message<CollectiblesCardConfig> {
    /// How precious a card is. A place in a pack that is RANDOM takes any card.
    enum CollectiblesCardType : int32 { RANDOM = 0, BRONZE = 1, SILVER = 2, GOLD = 3 };

    OPTIONAL(string, cardId, 1);
    OPTIONAL(CollectiblesCardType, cardType, 2);
    /// Coins, diamonds, experience, or "collectible" with the id of an item.
    OPTIONAL(Award, award, 3);
};

/// How often a card is dealt, from that player level on.
struct CardWeight : Message<CardWeight> {
    OPTIONAL(uint32, level, 1);
    OPTIONAL(uint32, weight, 2);
};

struct CollectiblesCardAwardConfig : Message<CollectiblesCardAwardConfig> {
    OPTIONAL(string, cardId, 1);
    REPEATED(CardWeight, weights, 2);
};

/// A kind of pack, with the type of each of its cards.
struct CollectiblesPackConfig : Message<CollectiblesPackConfig> {
    REPEATED(CollectiblesCardConfig::CollectiblesCardType, cardType, 1);
    OPTIONAL(uint32, weight, 2);
};

struct CollectiblesItemReq : Message<CollectiblesItemReq> {
    OPTIONAL(string, collectibleId, 1);
    OPTIONAL(uint32, count, 2);
    /// What one of the item counts for in the price of completing the set.
    OPTIONAL(uint32, weight, 3);
};

struct CollectiblesSetConfig : Message<CollectiblesSetConfig> {
    /// Applies from that many collected sets on.
    OPTIONAL(uint32, level, 1);
    /// In diamonds, for one who has none of the items.
    OPTIONAL(uint32, costToComplete, 2);
    REPEATED(CollectiblesItemReq, reqs, 3);
    REPEATED(Award, award, 4);
};

/// The collection of one machine.
struct CollectiblesSlotConfig : Message<CollectiblesSlotConfig> {
    OPTIONAL(string, slotId, 1);
    REPEATED(CollectiblesPackConfig, packConfigs, 2);
    /// By rising level.
    REPEATED(CollectiblesSetConfig, setConfig, 3);
    /// The cards that its packs can hold.
    REPEATED(CollectiblesCardAwardConfig, awards, 4);
};

struct CollectiblesConfig : Message<CollectiblesConfig> {
    REPEATED(CollectiblesSlotConfig, slotConfigs, 1);
    REPEATED(CollectiblesCardConfig, cardConfigs, 2);
};

// ---- The art. A library of layouts is in the pack of the same name.

struct CollectiblesCardFront : Message<CollectiblesCardFront> {
    OPTIONAL(CollectiblesCardConfig::CollectiblesCardType, cardType, 1);
    OPTIONAL(string, asset, 2);
};

/// What is behind the number of sets that were traded in, from that number on.
struct PrestigeLevelUIConfig : Message<PrestigeLevelUIConfig> {
    OPTIONAL(uint32, timesCollected, 1);
    OPTIONAL(string, backerAsset, 2);
};

struct CollectiblesSlotUIConfig : Message<CollectiblesSlotUIConfig> {
    OPTIONAL(string, slotId, 1);
    OPTIONAL(string, assetPack, 2);
    OPTIONAL(string, backAsset, 3);
    OPTIONAL(string, slotIcon, 4);
    OPTIONAL(string, foilAsset, 5);
    /// By rising number.
    REPEATED(PrestigeLevelUIConfig, prestigeLevels, 6);
};

struct CollectiblesItemUIConfig : Message<CollectiblesItemUIConfig> {
    OPTIONAL(string, itemId, 1);
    OPTIONAL(string, assetPack, 2);
};

struct CollectiblesUIConfig : Message<CollectiblesUIConfig> {
    REPEATED(CollectiblesCardFront, fronts, 1);
    /// In the order in which the player sees them.
    REPEATED(CollectiblesSlotUIConfig, slots, 3);
    REPEATED(CollectiblesItemUIConfig, items, 4);
};

} // namespace proto
