#pragma once

#include <pugixml.hpp>

#include <string_view>

namespace platform {

/// Reads an XML text from anywhere. Throws an Error with the line of the first fault. Nothing that the text refers to
/// is fetched, and nesting is limited, so that a walk through the elements may call itself.
pugi::xml_document parseXml(std::string_view text);

} // namespace platform
