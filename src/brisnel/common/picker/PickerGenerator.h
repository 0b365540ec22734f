#pragma once

#include "brisnel/common/picker/PickerModel.h"
#include "proto/Picker.h"

namespace brisnel {

/// Sets out the items of a picker game as its configuration says.
class PickerGenerator : public Described<PickerGenerator, Object> {
public:
    explicit PickerGenerator(std::shared_ptr<const proto::PickerConfig> config) : _config(std::move(config)) {}

    /// A new game at a bet level of its machine. Throws when the configuration can't be played.
    std::shared_ptr<PickerModel> generatePickerModel(std::uint32_t betLevel = 0);
    /// The items of a level: one of its rows, drawn by weight and shuffled.
    Picker getRandomPicker(std::uint32_t level = 0) const;

private:
    double betMultiplier(std::uint32_t betLevel) const;
    PickerResult makeResult(std::uint32_t index, const proto::AwardDescription& award) const;

    std::shared_ptr<const proto::PickerConfig> _config;
};

} // namespace brisnel
