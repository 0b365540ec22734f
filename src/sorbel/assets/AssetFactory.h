#pragma once

#include "sorbel/assets/Asset.h"

#include <string_view>

namespace sorbel {

/// Makes the asset for a type of file, which is the ending of its name in small letters. What is unknown is a
/// BinaryAsset.
std::shared_ptr<Asset> createAsset(std::string name, std::string_view type);

} // namespace sorbel
