/*
 * Joins two lists of the configuration, so that an event's key leads to its number, and the number
 * to its outcome. Both maps point into the configuration held here.
 */
#include "brisnel/common/model/FirstTimeConfigModel.h"

#include "platform/core/Find.h"

namespace brisnel {

void FirstTimeConfigModel::setConfig(std::shared_ptr<const proto::FirstTimeConfig> config) {
    _config = std::move(config);
    _numbers.clear();
    _items.clear();
    for (const proto::FirstTimeEventMapping& mapping : _config->enumMap)
        _numbers[mapping.eventType] = mapping.enumValue;
    // Needs the numbers filled in above. Types without a mapping all land on UNSET, and the erase
    // below drops them, so an unknown type finds no outcome.
    for (const proto::FirstTimeEventItem& item : _config->events)
        _items[getConfigMapping(item.type)] = &item;
    _items.erase(UNSET);
}

std::uint32_t FirstTimeConfigModel::getConfigMapping(std::string_view type) const {
    return valueIn(_numbers, type);
}

const std::vector<proto::FirstTimeResult>* FirstTimeConfigModel::getEventOutcome(std::string_view type) const {
    const proto::FirstTimeEventItem* const item = valueIn(_items, getConfigMapping(type));
    return item ? &item->results : nullptr;
}

// In no particular order, as the map is unordered.
std::vector<std::string> FirstTimeConfigModel::explainedTypes() const {
    std::vector<std::string> types;
    for (const auto& [number, item] : _items)
        types.push_back(item->type);
    return types;
}

} // namespace brisnel
