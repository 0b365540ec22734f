#pragma once

#include "platform/core/Bytes.h"

#include <map>
#include <optional>
#include <set>
#include <variant>
#include <vector>

// The Action Message Format, version 3, in which some of the game's files keep their objects. Only what those files
// hold can be written and read.

namespace platform {

/// A number or a byte array.
using AmfValue = std::variant<double, std::string>;

void appendAmfObject(std::string& bytes, std::string_view className,
                     const std::vector<std::pair<std::string_view, AmfValue>>& members);

/// The members of an object. None for another class or another kind of value. Throws when the bytes are damaged.
std::optional<std::map<std::string, AmfValue, std::less<>>> takeAmfObject(ByteInput& in, std::string_view className);

/// A set of texts, which is kept as a dictionary with them as its keys.
std::string amfDictionaryOf(const std::set<std::string>& keys);
/// Empty for another kind of value. Throws when the bytes are damaged.
std::set<std::string> keysOfAmfDictionary(std::string_view bytes);

} // namespace platform
