/*
 * Turns a file type into an asset of the class that handles it, by a search through a constant
 * table of types and maker functions. Several types share a class.
 */
#include "sorbel/assets/AssetFactory.h"

#include "sorbel/assets/BinaryAsset.h"
#include "sorbel/assets/BitmapAsset.h"
#include "sorbel/assets/BitmapFontAsset.h"
#include "sorbel/assets/SoundAsset.h"
#include "sorbel/assets/TextureAsset.h"
#include "sorbel/assets/XMLAsset.h"

#include <algorithm>

namespace sorbel {
namespace {

// Gives the makers of all classes one signature, so that the table can hold plain pointers to
// them.
template <class Kind>
std::shared_ptr<Asset> make(std::string name) {
    return create<Kind>(std::move(name));
}

struct AssetType {
    std::string_view type;
    std::shared_ptr<Asset> (*make)(std::string name);
};
constexpr AssetType types[] = {
    {"image", make<BitmapAsset>},   {"bitmap", make<BitmapAsset>},   {"jpg", make<BitmapAsset>},
    {"jpeg", make<BitmapAsset>},    {"png", make<BitmapAsset>},      {"gif", make<BitmapAsset>},
    {"atf", make<BitmapAsset>},     {"webp", make<BitmapAsset>},     {"sound", make<SoundAsset>},
    {"wav", make<SoundAsset>},      {"mp3", make<SoundAsset>},       {"xml", make<XMLAsset>},
    {"pex", make<XMLAsset>},        {"texture", make<TextureAsset>}, {"xatlas", make<TextureAsset>},
    {"fnt", make<BitmapFontAsset>},
};

} // namespace

std::shared_ptr<Asset> createAsset(std::string name, std::string_view type) {
    // The comparison is exact: "png" gives a BitmapAsset, while "PNG" or ".png" isn't found and
    // gives a BinaryAsset.
    const auto known = std::ranges::find(types, type, &AssetType::type);
    return (known == std::end(types) ? make<BinaryAsset> : known->make)(std::move(name));
}

} // namespace sorbel
