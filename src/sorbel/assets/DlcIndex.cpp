/*
 * Turns the server's JSON into groups of pack variants, and picks the variant for a device. Absent
 * fields of a variant get defaults, while an absent "Package", "assetPacks" or "assetPack" makes
 * the whole index invalid.
 */
#include "sorbel/assets/DlcIndex.h"

#include "platform/runtime/Error.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace sorbel {
namespace {

using Json = nlohmann::json;

/// Null, false, 0 and an empty text are all no value.
bool isNothing(const Json& value) {
    return value.is_null() || value == false || value == 0 || value == "";
}

AssetPackIndex readVariant(const Json& pack) {
    return {pack.value("crc", 0u), pack.value("length", 0u), pack.value("src", ""), pack.value("tier", "")};
}

AssetPackGroupIndex readGroup(const Json& package) {
    AssetPackGroupIndex group{package.value("name", ""), {}};
    for (const Json& element : package.at("assetPacks"))
        group.assetPacks.push_back(readVariant(element.at("assetPack")));
    return group;
}

} // namespace

const AssetPackIndex* AssetPackGroupIndex::variantFor(std::string_view deviceTier) const {
    // The order in the index decides: for "xdpipvr", an "xdpi" variant listed before an "xdpipvr"
    // one is taken.
    auto variant = std::ranges::find_if(
        assetPacks, [&](const auto& pack) { return deviceTier.find(pack.tier) != std::string_view::npos; });
    if (variant == assetPacks.end())
        variant = std::ranges::find(assetPacks, "all", &AssetPackIndex::tier);
    // The pointer leads into assetPacks, and is good only while that vector is unchanged.
    return variant == assetPacks.end() ? nullptr : &*variant;
}

DlcIndex DlcIndex::fromJSON(const Json& value) {
    constexpr const char* kind = "ArgumentError";
    if (isNothing(value))
        throw Error("Null JSON object", 0, kind);
    try {
        // An empty list isn't nothing, and gives an index without groups. A missing key makes at()
        // throw, which the catch turns into the same error.
        if (isNothing(value.at("DlcIndex")))
            throw Error("Not a valid DlcIndex JSON object", 0, kind);
        DlcIndex index;
        for (const Json& element : value.at("DlcIndex"))
            index.assetPackGroups.push_back(readGroup(element.at("Package")));
        return index;
    } catch (const Json::exception&) {
        throw Error("Not a valid DlcIndex JSON object", 0, kind);
    }
}

} // namespace sorbel
