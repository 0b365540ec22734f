#pragma once

#include "platform/core/Event.h"

#include <cstdint>
#include <optional>
#include <vector>

namespace brisnel {

/// Asks for a bonus game of a machine.
class BonusModeTransitionEvent : public platform::Described<BonusModeTransitionEvent, platform::Event> {
public:
    static constexpr const char* TRIGGER_FREESPIN_EVENT = "BonusModeTransitionEvent_TriggerFreeSpin";
    static constexpr const char* TRIGGER_RAINMONEY_EVENT = "BonusModeTransitionEvent_TriggerRainMoney";
    static constexpr const char* TRIGGER_ATW_PICKER_EVENT = "BonusModeTransitionEvent_TriggerATWPicker";
    static constexpr const char* TRIGGER_GAMBLE_EVENT = "BonusModeTransitionEvent_TriggerGamble";
    /// It can't begin, so that the machine goes on.
    static constexpr const char* FAILED_EVENT = "BonusModeTransitionEvent_Failed";

    struct Content {
        /// The machine that the player is in, and the bonus mode, which a gamble doesn't have.
        std::string srcModeId;
        std::string destModeId;
        std::string suiteId;
        std::uint32_t betLevel = 0;
        std::vector<std::uint32_t> reelPositions;

        // For free spins. The dice are 0 until they are rolled.
        std::uint32_t spinsAwarded = 0;
        std::string alternatePopup;
        std::uint32_t die1 = 0;
        std::uint32_t die2 = 0;
        /// For a picker game: which one. It is drawn when none is named.
        std::optional<std::uint32_t> pickerType;
        /// For a gamble: what is at stake, in hundredths of a coin.
        double winAmount = 0;
    };

    BonusModeTransitionEvent(platform::EventType type, Content content)
        : Described(type), content(std::move(content)) {}

    const Content content;

    std::shared_ptr<Event> clone() const override {
        return platform::create<BonusModeTransitionEvent>(type(), content);
    }
};

} // namespace brisnel
