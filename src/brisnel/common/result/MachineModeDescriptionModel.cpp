/*
 * Indexes the symbols, patterns and combinations of a machine mode by their id.
 */
#include "brisnel/common/result/MachineModeDescriptionModel.h"

namespace brisnel {

MachineModeDescriptionModel::MachineModeDescriptionModel(
    std::shared_ptr<const proto::MachineModeDescription> description)
    : _description(std::move(description)) {
    const auto index = [](const auto& parts, auto& byId) {
        // Stores pointers into the description, which _description keeps alive. If an id occurs
        // twice, the later part replaces the earlier.
        for (const auto& part : parts)
            byId[part.id] = &part;
    };
    index(_description->symbolSet, _symbols);
    index(_description->patterns, _patterns);
    index(_description->symbolCombos, _combinations);
}

} // namespace brisnel
