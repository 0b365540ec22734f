#pragma once

#include "brisnel/common/result/AwardSummary.h"
#include "platform/core/Event.h"

namespace brisnel {

/// What happens around the slot machines.
namespace SlotEvents {

inline constexpr const char* SEND_SPIN_CHANGE = "SlotEvents_SendSpinChange";

} // namespace SlotEvents

/// What a spin costs, and the experience that it gives in any case. A later change of the bet doesn't change it.
struct SpinCost {
    std::string awardId;
    std::int64_t bet = 0;
    std::uint32_t xp = 0;
};

/// All reels have stopped, so that the spin can be saved.
class SpinChangeEvent : public platform::Described<SpinChangeEvent, platform::Event> {
public:
    SpinChangeEvent(std::string modeId, SpinCost cost, const AwardSummary& awards)
        : Described(SlotEvents::SEND_SPIN_CHANGE), modeId(std::move(modeId)), cost(std::move(cost)), awards(awards) {}

    const std::string modeId;
    const SpinCost cost;
    const AwardSummary awards;
};

} // namespace brisnel
