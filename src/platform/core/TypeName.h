#pragma once

#include <string>
#include <typeindex>

namespace platform {

/// The name of a type as it stands in the code, for logs.
std::string typeName(std::type_index type);

} // namespace platform
