#pragma once

#include "platform/core/Value.h"

namespace sorbel {

/// A JSON text as a value: its objects become records, and its arrays lists. Throws when the text is no JSON, or is
/// nested so deeply that a walk through it could not call itself.
Value parseJson(std::string_view text);

} // namespace sorbel
