#pragma once

#include "platform/core/Class.h"
#include "proto/CollectiblesConfig.h"

#include <memory>
#include <string_view>

namespace brisnel {

/// What the collections look like, and how fast the player wants to open packs.
class CollectiblesUIConfigModel : public Described<CollectiblesUIConfigModel, Object> {
public:
    /// How the next pack is opened: by the player, or as soon as it is there.
    enum class RevealMode { REVEAL_ALL, REVEAL_ONE };
    static constexpr double NORMAL_SPEED = 1;
    static constexpr double FAST_FORWARD_SPEED = 0.5;

    void initFromConfig(std::shared_ptr<const proto::CollectiblesUIConfig> config) { _config = std::move(config); }

    /// In the order in which the player sees them.
    const std::vector<proto::CollectiblesSlotUIConfig>& orderedSlots() const { return _config->slots; }
    /// Plain packs and cards for a machine that has no art of its own.
    const proto::CollectiblesSlotUIConfig& getSlotConfig(std::string_view slotId) const;
    std::string getCardFrontAsset(proto::CollectiblesCardConfig::CollectiblesCardType cardType) const;
    /// The pack with an item's picture for the front of a card; empty for an item that isn't known.
    std::string getItemAssetLibrary(std::string_view itemId) const;
    /// What is behind the number of sets that were traded in; empty for none.
    std::string getPrestigeBackerAssetForLevel(std::string_view slotId, std::uint32_t timesCollected) const;

    void setRevealOneMode();
    void setRevealAllMode();
    RevealMode revealMode() const { return _revealMode; }
    /// What all times are multiplied by. It stays until the player chooses again.
    double speedFactor() const { return _speedFactor; }

private:
    std::shared_ptr<const proto::CollectiblesUIConfig> _config = std::make_shared<proto::CollectiblesUIConfig>();
    RevealMode _revealMode = RevealMode::REVEAL_ALL;
    double _speedFactor = NORMAL_SPEED;
};

} // namespace brisnel
