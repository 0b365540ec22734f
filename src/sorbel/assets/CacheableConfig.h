#pragma once

#include "platform/core/Callback.h"
#include "sorbel/assets/XMLAsset.h"

#include <pugixml.hpp>

#include <string>

namespace sorbel {

/// Reads an XML file from an address, and keeps a copy under the name. When the file can't be read, or nothing comes
/// for a second, the copy of an earlier run stands in. The callback gets the root element once, for the length of the
/// call; an empty one when there is no copy either. Nothing comes any more when the caller lets go of what is returned.
[[nodiscard]] std::shared_ptr<XMLAsset> loadCacheableConfig(const std::string& name, const std::string& url,
                                                            Callback<void(pugi::xml_node)> answer);

} // namespace sorbel
