#pragma once

#include "brisnel/slots/bonus/BonusModeTransitionCommand.h"
#include "proto/Picker.h"

namespace brisnel {

/// Brings the player from a machine into its raining money. Whoever left the game during one begins it anew.
class RainMoneyTransitionCommand : public BonusTransitionOn<RainMoneyTransitionCommand, BeginRainingMoney> {
private:
    void begin() override;
    void open(std::shared_ptr<const proto::PickerConfig> rules);
};

} // namespace brisnel
