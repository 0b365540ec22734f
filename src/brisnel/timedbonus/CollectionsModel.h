#pragma once

#include "platform/core/Class.h"
#include "proto/BrisnelConfig.h"
#include "proto/CollectionsConfig.h"

namespace brisnel {

/// What the timed bonus pays and costs.
class CollectionsModel : public Described<CollectionsModel, Object> {
public:
    /// The suite that the bonus belongs to, also where it is collected in another one.
    static constexpr const char* SUITE = "s1";

    /// The bonus at a player's level, in hundredths of a coin.
    double queryMinorBonus(std::uint32_t level) const;
    /// What it costs to have it at once, in diamonds.
    double queryAutoFinishAmount(std::uint32_t level) const;

    const proto::MinorCollectConfig& minor() const { return *config->minorConfig; }

    /// The button in the bar has it to collect.
    bool isDue = false;

    /// Empty until the button in the bar has it from the server.
    std::shared_ptr<const proto::CollectionsConfig> config = std::make_shared<proto::CollectionsConfig>();
    /// Says what the bonus is worth at each level.
    std::shared_ptr<const proto::BrisnelConfig> catalogue = std::make_shared<proto::BrisnelConfig>();
};

} // namespace brisnel
