/*
 * Answers questions about art by machine, card type and item. Look-ups go through findLast, so the
 * last of several entries with the same key counts. An unknown key is no failure: a machine gets
 * plain art, a card type or an item an empty string. The reveal mode and its speed factor are kept
 * here too, and each setter changes them as a pair.
 */
#include "brisnel/collectibles/CollectiblesUIConfigModel.h"

#include "brisnel/collectibles/FindLast.h"
#include "platform/core/Log.h"

namespace brisnel {

const proto::CollectiblesSlotUIConfig& CollectiblesUIConfigModel::getSlotConfig(std::string_view slotId) const {
    // Static, because callers get a reference to it that must outlive the call.
    static const proto::CollectiblesSlotUIConfig plain{.assetPack = "collectibles",
                                                       .backAsset = "_Backs_plain",
                                                       .slotIcon = "_Icons_plain",
                                                       .foilAsset = "_Foils_plain"};
    if (const auto* const slot = findLast(_config->slots, &proto::CollectiblesSlotUIConfig::slotId, slotId))
        return *slot;
    logWarn("The collection of {} has no art", slotId);
    return plain;
}

std::string
CollectiblesUIConfigModel::getCardFrontAsset(proto::CollectiblesCardConfig::CollectiblesCardType cardType) const {
    const auto* const front = findLast(_config->fronts, &proto::CollectiblesCardFront::cardType, cardType);
    return front ? *front->asset : "";
}

std::string CollectiblesUIConfigModel::getItemAssetLibrary(std::string_view itemId) const {
    const auto* const item = findLast(_config->items, &proto::CollectiblesItemUIConfig::itemId, itemId);
    return item ? *item->assetPack : "";
}

std::string CollectiblesUIConfigModel::getPrestigeBackerAssetForLevel(std::string_view slotId,
                                                                      std::uint32_t timesCollected) const {
    std::string backer;
    for (const proto::PrestigeLevelUIConfig& level : getSlotConfig(slotId).prestigeLevels) {
        // Relies on levels in rising order, as it stops at the first that is too high. With levels
        // at 1, 5 and 10, a count of 7 gives the backer of 5, and a count of 0 gives none.
        if (level.timesCollected > timesCollected)
            break;
        backer = level.backerAsset;
    }
    return backer;
}

void CollectiblesUIConfigModel::setRevealOneMode() {
    _revealMode = RevealMode::REVEAL_ONE;
    _speedFactor = NORMAL_SPEED;
}

void CollectiblesUIConfigModel::setRevealAllMode() {
    _revealMode = RevealMode::REVEAL_ALL;
    _speedFactor = FAST_FORWARD_SPEED;
}

} // namespace brisnel
