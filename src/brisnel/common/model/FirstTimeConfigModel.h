#pragma once

#include "brisnel/common/model/BaseModel.h"
#include "proto/FirstTimeConfig.h"

#include <unordered_map>

namespace brisnel {

/// What happens when a player meets something for the first time, such as a machine or a lucky pack. The game names
/// the events by keys, the player's flags by numbers.
class FirstTimeConfigModel : public Described<FirstTimeConfigModel, BaseModel> {
public:
    /// The number of events that nothing happens at. It counts as seen.
    static constexpr std::uint32_t UNSET = 0;

    void setConfig(std::shared_ptr<const proto::FirstTimeConfig> config);

    std::uint32_t getConfigMapping(std::string_view type) const;
    /// None when nothing is configured.
    const std::vector<proto::FirstTimeResult>* getEventOutcome(std::string_view type) const;
    /// All that something is configured for.
    std::vector<std::string> explainedTypes() const;

private:
    std::shared_ptr<const proto::FirstTimeConfig> _config;
    std::unordered_map<std::string_view, std::uint32_t> _numbers;
    std::unordered_map<std::uint32_t, const proto::FirstTimeEventItem*> _items;
};

} // namespace brisnel
