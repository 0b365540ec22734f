/*
 * Measures how much content one phone has to hold, both as files and as decoded pictures. Both
 * measures start from the same list of packs: those that come with the game, and those downloads
 * that the current release names, cut down to the tiers that fit. One adds up the file sizes, the
 * other opens the mascot's packs and decodes their pictures. Registration happens before main, the
 * work only when main asks for a value.
 */
#include "Measure.h"
#include "platform/display/Bitmap.h"
#include "platform/files/Files.h"
#include "sorbel/assets/FileAssetPack.h"
#include "sorbel/assets/ZipFile.h"

#include <algorithm>
#include <fstream>

using namespace platform;

namespace {

/// The packs that a phone with the finest screen gets, with the game and from the server.
std::vector<files::Path> packsOfOnePhone() {
    std::vector<files::Path> packs = files::list(PACKED_CONTENT "/application/assets");
    // Those of former releases lie there, too.
    const std::string release = files::read(PACKED_CONTENT "/downloads/release.json");
    std::ranges::copy_if(files::list(PACKED_CONTENT "/downloads/packs"), std::back_inserter(packs),
                         [&](const files::Path& file) { return release.find(file.filename()) != std::string::npos; });
    // This runs over both sources at once, so packs that come with the game are held to the same
    // two tiers as the downloads.
    std::erase_if(packs, [](const files::Path& file) {
        const std::string tier = sorbel::AssetPackFileName(file.filename()).tier;
        return tier != "xdpi" && tier != "all";
    });
    return packs;
}

/// In MB.
double download() {
    double bytes = 0;
    for (const files::Path& pack : packsOfOnePhone())
        bytes += static_cast<double>(file_size(pack));
    return bytes / 1e6;
}

/// What the textures of the mascot take, in MB.
double mascotTextures() {
    double bytes = 0;
    for (const files::Path& pack : packsOfOnePhone()) {
        if (sorbel::AssetPackFileName(pack.filename()).pack != "mascot")
            continue;
        std::ifstream file(pack, std::ios::binary);
        for (const sorbel::ZipEntry& entry : sorbel::listZip(file)) {
            if (!entry.name.ends_with(".webp"))
                continue;
            const auto image = Bitmap::decode(sorbel::readZip(file, entry));
            // Four bytes for each decoded pixel, however small the file is: a picture of 1000 by
            // 500 counts as 2 MB.
            bytes += 4.0 * image->width() * image->height();
        }
    }
    return bytes / 1e6;
}

const bool isContentSizeRegistered = bench::add({"download_of_one_phone", "MB", 42, download}) &&
                                     bench::add({"mascot_textures", "MB", 42, mascotTextures});

} // namespace
