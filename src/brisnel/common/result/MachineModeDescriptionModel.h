#pragma once

#include "platform/core/Find.h"
#include "proto/MachineMode.h"

#include <memory>
#include <unordered_map>

namespace brisnel {

/// A math model whose parts can be found by their ids. Of two with the same id it is the later one.
class MachineModeDescriptionModel {
public:
    explicit MachineModeDescriptionModel(std::shared_ptr<const proto::MachineModeDescription> description)
        : _description(std::move(description)) {
        const auto index = [](const auto& parts, auto& byId) {
            for (const auto& part : parts)
                byId[part.id] = &part;
        };
        index(_description->symbolSet, _symbols);
        index(_description->patterns, _patterns);
        index(_description->symbolCombos, _combinations);
    }

    const proto::MachineModeDescription& description() const { return *_description; }

    // None for an unknown id.
    const proto::SymbolDescription* symbol(std::string_view id) const { return valueIn(_symbols, id); }
    const proto::PatternDescription* pattern(std::string_view id) const { return valueIn(_patterns, id); }
    const proto::SymbolCombinationDescription* combination(std::string_view id) const {
        return valueIn(_combinations, id);
    }

private:
    template <class T>
    using ById = std::unordered_map<std::string_view, const T*>;

    std::shared_ptr<const proto::MachineModeDescription> _description;
    ById<proto::SymbolDescription> _symbols;
    ById<proto::PatternDescription> _patterns;
    ById<proto::SymbolCombinationDescription> _combinations;
};

} // namespace brisnel
