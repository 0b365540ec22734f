#pragma once

#include "brisnel/slots/bonus/BonusModeTransitionCommand.h"
#include "proto/MachineMode.h"
#include "proto/Picker.h"

namespace brisnel {

/// Brings the player into pick-a-prize: draws which of its games is played, and what is hidden in it.
class ATWPickerTransitionCommand : public BonusTransitionOn<ATWPickerTransitionCommand, BeginATWPicker> {
private:
    void begin() override;
    void choosePickerMode(double costToCover);
    void open(std::shared_ptr<const proto::PickerConfig> rules, double costToCover);

    std::string _layoutPack;
    std::vector<std::string> _modes;
    std::size_t _position = 0;
};

} // namespace brisnel
