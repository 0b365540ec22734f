#pragma once

#include "sorbel/assets/Asset.h"

#include <vector>

namespace sorbel {

/// The assets of a pack that the player needs. A dash in a name stands before a language, as in "voice-GER_DE": of
/// these a pack keeps those of the player's language or, when it has none, of the fallback language. The pack
/// "localization" keeps both.
std::vector<std::shared_ptr<Asset>> selectForLanguage(const std::vector<std::shared_ptr<Asset>>& assets,
                                                      std::string_view packName);

} // namespace sorbel
