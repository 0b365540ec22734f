/*
 * Answers what a machine's collection asks for and gives, and deals random packs, from two shared
 * configurations that initWithConfig swaps in. Lookups return pointers into the configuration, so
 * they last no longer than it does. hasPacks and getRandomPack build on the same weightsFor, so
 * that a caller can ask the first before it relies on the second.
 */
#include "brisnel/collectibles/CollectiblesConfigModel.h"

#include "brisnel/collectibles/FindLast.h"
#include "brisnel/common/random/RandomNumberGeneratorUtil.h"
#include "proto/Reward.h"

namespace brisnel {
namespace {

using Draw = RandomNumberGeneratorUtil;

// The entry with the highest level that the player has reached counts, in whatever order the
// entries come; of two with the same level the later wins. With weight 5 from level 1 and 8 from
// level 10, a player of level 7 gets 5. If no level is reached, the weight is 0.
std::uint32_t weightAt(const std::vector<proto::CardWeight>& weights, std::uint32_t playerLevel) {
    const proto::CardWeight* highest = nullptr;
    for (const proto::CardWeight& weight : weights)
        if (weight.level <= playerLevel && (!highest || weight.level >= *highest->level))
            highest = &weight;
    return highest ? *highest->weight : 0;
}

bool isAnyPositive(const std::vector<std::uint32_t>& weights) {
    return std::ranges::any_of(weights, [](std::uint32_t weight) { return weight > 0; });
}

} // namespace

void CollectiblesConfigModel::initWithConfig(std::shared_ptr<const proto::CollectiblesConfig> config,
                                             std::shared_ptr<const proto::BrisnelConfig> catalogue) {
    _config = std::move(config);
    _catalogue = std::move(catalogue);
}

const proto::CollectiblesSlotConfig* CollectiblesConfigModel::getSlot(std::string_view slotId) const {
    return findLast(_config->slotConfigs, &proto::CollectiblesSlotConfig::slotId, slotId);
}

const proto::CollectiblesCardConfig* CollectiblesConfigModel::getCard(std::string_view cardId) const {
    return findLast(_config->cardConfigs, &proto::CollectiblesCardConfig::cardId, cardId);
}

// The sets must be sorted by rising level, since the search stops at the first one that asks for
// more trades. With levels 0, 1 and 2, a player who has traded 5 times gets the set of level 2.
// Null means that the machine is unknown or that none of its sets is reached.
const proto::CollectiblesSetConfig* CollectiblesConfigModel::getSet(std::string_view slotId,
                                                                    std::uint32_t timesCollected) const {
    const proto::CollectiblesSetConfig* current = nullptr;
    if (const auto* const slot = getSlot(slotId))
        for (const proto::CollectiblesSetConfig& set : slot->setConfig) {
            if (set.level > timesCollected)
                break;
            current = &set;
        }
    return current;
}

proto::Awards CollectiblesConfigModel::awardOf(const proto::CollectiblesSetConfig& set,
                                               std::uint32_t playerLevel) const {
    proto::Awards awards;
    // The catalogue is dereferenced for each award, so a set with awards needs initWithConfig
    // first.
    for (const proto::Award& award : set.award)
        awards.push_back(proto::rewardAt(*_catalogue, playerLevel, award));
    return awards;
}

std::vector<std::uint32_t> CollectiblesConfigModel::weightsFor(const proto::CollectiblesSlotConfig& slot,
                                                               CardType place, std::uint32_t playerLevel) const {
    std::vector<std::uint32_t> weights;
    for (const proto::CollectiblesCardAwardConfig& award : slot.awards) {
        const auto* const card = getCard(*award.cardId);
        const bool fits = card && (place == CardType::RANDOM || card->cardType == place);
        // A card that is unknown or doesn't fit keeps its place with 0, because getRandomPack uses
        // the drawn index for slot.awards.
        weights.push_back(fits ? weightAt(award.weights, playerLevel) : 0);
    }
    return weights;
}

bool CollectiblesConfigModel::hasPacks(std::string_view slotId, std::uint32_t playerLevel) const {
    const auto* const slot = getSlot(slotId);
    if (!slot)
        return false;
    const auto isPossible = [](const proto::CollectiblesPackConfig& pack) { return pack.weight > 0; };
    const auto canBeFilled = [&](const proto::CollectiblesPackConfig& pack) {
        return !pack.cardType.empty() && std::ranges::all_of(pack.cardType, [&](CardType place) {
            return isAnyPositive(weightsFor(*slot, place, playerLevel));
        });
    };
    // One pack that could be drawn but not filled rules out the whole machine, because the draw of
    // the pack doesn't look at the cards. Packs of weight 0 are ignored: with weights 3 and 0 it
    // is enough that the first can be filled.
    return std::ranges::any_of(slot->packConfigs, isPossible) &&
           std::ranges::all_of(slot->packConfigs,
                               [&](const auto& pack) { return !isPossible(pack) || canBeFilled(pack); });
}

CollectiblesConfigModel::Cards CollectiblesConfigModel::getRandomPack(std::string_view slotId,
                                                                      std::uint32_t playerLevel) const {
    const auto* const slot = getSlot(slotId);
    if (!slot)
        throw Error("There are no lucky packs for " + std::string(slotId));
    std::vector<std::uint32_t> packWeights;
    for (const proto::CollectiblesPackConfig& pack : slot->packConfigs)
        packWeights.push_back(pack.weight);
    const auto& pack = slot->packConfigs[Draw::getRandomIndexWithUintWeight(packWeights)];
    Cards cards;
    for (const CardType place : pack.cardType) {
        const std::size_t drawn = Draw::getRandomIndexWithUintWeight(weightsFor(*slot, place, playerLevel));
        // The card is a copy, so putting in the level's award doesn't change the shared
        // configuration.
        proto::CollectiblesCardConfig& card = cards.emplace_back(*getCard(*slot->awards[drawn].cardId));
        if (card.award.has())
            card.award = proto::rewardAt(*_catalogue, playerLevel, *card.award);
    }
    return cards;
}

} // namespace brisnel
