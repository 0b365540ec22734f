#pragma once

#include "packer/Source.h"
#include "proto/runtime/Text.h"

#include <map>

namespace packer {

/// The values that a JSON document is made of, with the names that lead to them after the file's own, as in
/// "tournaments.series.id". The names that the document itself gives are values, too: those of "products{}". What an
/// object says behind its type goes by that, as in "quests.reward.conditions.slot.value".
struct JsonValues {
    /// Throws for what is no JSON.
    JsonValues(const std::filesystem::path& source, const std::string& text);

    std::vector<proto::SourceValue> all;
    /// The lines where the objects of each list begin.
    std::map<std::string, std::vector<int>> objects;
};

} // namespace packer
