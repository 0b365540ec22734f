#pragma once

#include "proto/MachineMode.h"

#include <memory>
#include <unordered_map>

namespace brisnel {

/// A math model whose parts can be found by their ids. Of two with the same id it is the later one.
class MachineModeDescriptionModel {
public:
    explicit MachineModeDescriptionModel(std::shared_ptr<const proto::MachineModeDescription> description);

    const proto::MachineModeDescription& description() const { return *_description; }

    // None for an unknown id.
    const proto::SymbolDescription* symbol(std::string_view id) const { return find(_symbols, id); }
    const proto::PatternDescription* pattern(std::string_view id) const { return find(_patterns, id); }
    const proto::SymbolCombinationDescription* combination(std::string_view id) const {
        return find(_combinations, id);
    }

private:
    template <class T>
    using ById = std::unordered_map<std::string_view, const T*>;

    template <class T>
    static const T* find(const ById<T>& all, std::string_view id) {
        const auto found = all.find(id);
        return found == all.end() ? nullptr : found->second;
    }

    std::shared_ptr<const proto::MachineModeDescription> _description;
    ById<proto::SymbolDescription> _symbols;
    ById<proto::PatternDescription> _patterns;
    ById<proto::SymbolCombinationDescription> _combinations;
};

} // namespace brisnel
