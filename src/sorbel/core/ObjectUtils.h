#pragma once

#include "platform/core/Class.h"

namespace sorbel {

/// A value by its name, from a described property of the object or a field of a record. The name may be a path, as in
/// "player.wallet.coins". None when a step is missing or can't be read.
Value getPropertyValue(const Object& object, std::string_view path);

/// An object for a log line: its class and those of the properties that say something, all of them when none are named.
/// [Reel name="left" speed="2"]
std::string formatAsString(const Object& object, std::vector<std::string_view> propertyNames = {});

} // namespace sorbel
