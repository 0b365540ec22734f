/*
 * Compares loading a pack of 200 pictures through the asset manager with decoding the same PNG
 * data in a plain loop, and finds the longest frame while such a pack loads. The pictures are
 * generated, zipped into a temporary folder and also kept in memory, where the plain loop reads
 * them without touching the disk. Both benchmarks set up one pack and load it repeatedly.
 */
#include "Measure.h"
#include "packer/Zip.h"
#include "platform/display/Bitmap.h"
#include "platform/files/Files.h"
#include "platform/runtime/Loop.h"
#include "sorbel/assets/AssetManager.h"

#include <SDL_image.h>

#include <cmath>

using namespace platform;
using namespace sorbel;

namespace {

constexpr int numImages = 200;
constexpr int imageSide = 256;

/// A pack of pictures in a folder of its own.
class PicturePack {
public:
    PicturePack() {
        create_directories(_folder / "packs");
        for (int number = 0; number < numImages; ++number)
            _images.push_back({std::to_string(number) + ".png", picture(number)});
        files::write(_folder / "packs/pictures-all.pak", packer::zip(_images));
        _manager = create<AssetManager>(_folder / "packs", _folder / "downloads", DlcIndex(), "");
    }
    ~PicturePack() { remove_all(_folder); }

    // Called over and over for the same pack, so each call gives the pack back with release() once
    // it is loaded.
    void load() {
        const auto pack = _manager->assetPack("pictures");
        _manager->enqueuePack(pack);
        _loop.runUntil([&] { return pack->isLoaded(); }, 60'000);
        pack->release();
    }

    void decodeInABareLoop() const {
        // The true has SDL_image close the stream, and the surface is freed at once, so nothing
        // piles up over the 200 pictures.
        for (const packer::ZipEntry& image : _images)
            SDL_FreeSurface(
                IMG_Load_RW(SDL_RWFromConstMem(image.data.data(), static_cast<int>(image.data.size())), true));
    }

    double longestFrame() {
        double longest = 0;
        _loop.onFrame = [&](double seconds) { longest = std::max(longest, seconds * 1000); };
        _loop.advance(100);
        // Frames before the load don't count.
        longest = 0;
        load();
        _loop.advance(20);
        // The callback refers to the local longest, so it must not outlive this call.
        _loop.onFrame = {};
        return longest;
    }

private:
    /// Waves in colour, which compress about as well as drawings do.
    std::string picture(int number) const {
        const auto bitmap = create<Bitmap>(imageSide, imageSide);
        for (int y = 0; y < imageSide; ++y)
            for (int x = 0; x < imageSide; ++x) {
                std::uint8_t* pixel = bitmap->pixel(x, y);
                const double wave = std::sin(x * 0.05 + number) * std::cos(y * 0.04);
                // The wave lies between -1 and 1, so the value stays within 8 and 248 and fits a
                // byte.
                pixel[0] = static_cast<std::uint8_t>(128 + 120 * wave);
                pixel[1] = static_cast<std::uint8_t>(x ^ y);
                // Numbers up to 199 fit a byte too, and make each picture different.
                pixel[2] = static_cast<std::uint8_t>(number);
                pixel[3] = 255;
            }
        const files::Path file = _folder / "picture.png";
        bitmap->save(file);
        return files::read(file);
    }

    // The process id keeps two runs at the same time out of each other's folder.
    const files::Path _folder = std::filesystem::temp_directory_path() / ("picture-pack-" + std::to_string(getpid()));
    Loop _loop;
    std::vector<packer::ZipEntry> _images;
    std::shared_ptr<AssetManager> _manager;
};

double loadingAgainstDecoding() {
    PicturePack pack;
    return bench::ratio([&] { pack.load(); }, [&] { pack.decodeInABareLoop(); });
}

double longestFrame() {
    PicturePack pack;
    return bench::median(5, [&] { return pack.longestFrame(); });
}

const bool isAssetRegistered = bench::add({"load_200_images", "x", 1, loadingAgainstDecoding}) &&
                               bench::add({"load_200_images_longest_frame", "ms", 20, longestFrame});

} // namespace
