#pragma once

#include "platform/core/Value.h"

namespace sorbel {

/// A JSON text as a value: its objects become records, and its arrays lists. Throws when the text is no JSON.
platform::Value parseJson(std::string_view text);

} // namespace sorbel
