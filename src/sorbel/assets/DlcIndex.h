#pragma once

#include <nlohmann/json_fwd.hpp>

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace sorbel {

/// A downloadable file of a pack, made for one class of screens.
struct AssetPackIndex {
    std::uint32_t crc = 0;
    std::uint32_t length = 0;
    /// Relative to the address of all downloadable content.
    std::string src;
    /// "all" when it is for every screen.
    std::string tier;

    /// The last part of the path.
    std::string filename() const { return src.substr(src.rfind('/') + 1); }
};

/// A pack and its variants.
struct AssetPackGroupIndex {
    std::string name;
    std::vector<AssetPackIndex> assetPacks;

    /// The first variant for the device's tier, or else the first for all; none when there is neither. A variant fits
    /// when its tier is part of the device's: "xdpi" art also serves "xdpipvr".
    const AssetPackIndex* variantFor(std::string_view deviceTier) const;
};

/// What the server has for the game to download.
struct DlcIndex {
    std::vector<AssetPackGroupIndex> assetPackGroups;

    /// Throws when the value is no such index.
    static DlcIndex fromJSON(const nlohmann::json& value);
};

} // namespace sorbel
