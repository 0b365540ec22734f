/*
 * Stands in for the asset packs and their manager, so that tests need neither files nor a server.
 * A test adds a pack to the manager and fills it with assets made from bytes in memory. Asking for
 * the pack retains it and puts it on a list, and finishLoading turns that list into success or
 * failure signals, at once or, if the manager is slow, when the test calls it. Whether a pack
 * counts as loaded rests on its isThere flag, which the manager sets and the last release clears.
 */
#pragma once

#include "sorbel/assets/IAssetManager.h"
#include "sorbel/assets/SoundAsset.h"
#include "sorbel/assets/XMLAsset.h"

#include <map>
#include <stdexcept>

/// Packs that a test fills, which load when it says so.
namespace sorbel::fake {

/// A WAV file that holds the frames exactly.
inline std::string soundFile(const std::vector<platform::SoundFrame>& frames) {
    // Copies the first bytes of the value as they lie in memory. WAV wants the low byte first, so
    // this suits little-endian machines, where a size of 2 keeps the lower half.
    const auto number = [](std::uint32_t value, int size = 4) {
        return std::string(reinterpret_cast<const char*>(&value), size);
    };
    constexpr int frameSize = sizeof(platform::SoundFrame);
    constexpr int floats = 3;
    const auto length = static_cast<std::uint32_t>(frames.size() * frameSize);
    // The 36 are the header's bytes after the first length field: 4 for "WAVE", 24 for the format
    // chunk and 8 for the head of the data chunk. Two channels of 32 bits make a frame of 8 bytes,
    // so two frames give 16 bytes of data and a first length of 52.
    return "RIFF" + number(36 + length) + "WAVEfmt " + number(16) + number(floats, 2) + number(2, 2) +
           number(platform::Sound::rate) + number(platform::Sound::rate * frameSize) + number(frameSize, 2) +
           number(32, 2) + "data" + number(length) + std::string(reinterpret_cast<const char*>(frames.data()), length);
}

/// An asset whose bytes are there from the start.
template <class Kind>
class Filled : public platform::Described<Filled<Kind>, Kind> {
public:
    Filled(std::string name, const std::string& bytes) : platform::Described<Filled, Kind>(std::move(name)) {
        // What read returns is called at once, so an exception from unreadable bytes leaves the
        // constructor. The fuzz tests count on that. The base class depends on Kind, which is why
        // both calls need "this".
        this->read(bytes)();
        this->prepare([bytes] { return bytes; }, [] {});
    }
};

class AssetPack : public platform::Described<AssetPack, IAssetPack> {
public:
    explicit AssetPack(std::string name) : _name(std::move(name)) {}

    // The asset gets a shared pointer to its pack, so the pack must already be owned by one, as it
    // is after create. Names aren't checked for duplicates: asset() finds the one added first.
    template <class Kind>
    void add(const std::string& name, std::string bytes) {
        _assets.push_back(platform::create<Filled<Kind>>(name, std::move(bytes)));
        _assets.back()->setPack(std::static_pointer_cast<IAssetPack>(shared_from_this()));
    }
    void addXml(const std::string& name, const std::string& text) { add<XMLAsset>(name, text); }
    /// A sound whose frames all hold the same value.
    void addSound(const std::string& name, double ms, float level = 0.5) {
        // A fraction of a frame is cut off.
        const auto count = static_cast<std::size_t>(ms * platform::Sound::framesPerMs);
        addSound(name, std::vector<platform::SoundFrame>(count, {level, level}));
    }
    void addSound(const std::string& name, const std::vector<platform::SoundFrame>& frames) {
        add<SoundAsset>(name, soundFile(frames));
    }

    const std::string& name() const override { return _name; }
    AssetPackStatus status() const override { return isThere ? AssetPackStatus::loaded : AssetPackStatus::available; }
    // The count goes down first, since the condition looks at it. Listeners to the unloading
    // signal still see the pack as loaded, because the flag falls after them. A pack that isn't
    // loaded sends nothing.
    void release() override {
        IAssetPack::release();
        if (isThere && retainCount() == 0) {
            unloadingSignal.dispatch(*this);
            isThere = false;
        }
    }
    using IAssetPack::asset;
    // Gives null for an unknown name, unlike the manager, which throws. The using declaration
    // above keeps the base's other overloads visible, which this one would hide.
    std::shared_ptr<Asset> asset(std::string_view name) override {
        for (const auto& asset : _assets)
            if (asset->name() == name)
                return asset;
        return nullptr;
    }
    const std::vector<std::shared_ptr<Asset>>& assets() const override { return _assets; }
    void loadPackage() override {}
    void downloadPackage() override {}
    double progress() const override { return 1; }
    std::uint64_t downloadSize() const override { return 0; }
    int failedDownloads() const override { return 0; }

    /// Set by the manager.
    bool isThere = false;

private:
    std::string _name;
    std::vector<std::shared_ptr<Asset>> _assets;
};

class AssetManager : public IAssetManager {
public:
    std::shared_ptr<AssetPack> add(const std::string& name) {
        // A second pack of the same name takes the place of the first in the map.
        const auto pack = _packs[name] = platform::create<AssetPack>(name);
        announce(*pack);
        return pack;
    }

    /// Without this, a pack has loaded as soon as it is asked for.
    bool isSlow = false;
    void finishLoading(bool isLoaded = true) {
        // The list is emptied before the first signal, so a listener may enqueue another pack
        // without disturbing this loop. The flag is set before the signals, so listeners see the
        // new status.
        for (const auto& pack : std::exchange(_loading, {})) {
            static_cast<AssetPack&>(*pack).isThere = isLoaded;
            if (isLoaded)
                pack->loadedSignal.dispatch(*pack);
            (isLoaded ? pack->loadingSuccessSignal : pack->loadingFailureSignal).dispatch(*pack);
        }
    }

    std::shared_ptr<IAssetPack> assetPack(std::string_view name) override {
        const auto found = _packs.find(name);
        if (found == _packs.end())
            throw std::runtime_error("Package not found");
        return found->second;
    }
    void enqueuePack(const std::shared_ptr<IAssetPack>& pack) override {
        // Each request retains the pack, but it stands in the list once, so several requests
        // during a slow load share one signal.
        pack->retain();
        if (std::find(_loading.begin(), _loading.end(), pack) == _loading.end())
            _loading.push_back(pack);
        if (!isSlow)
            finishLoading();
    }
    // The name of the pack is ignored: the packs are searched in the order of their names, whether
    // loaded or not.
    std::shared_ptr<Asset> asset(std::string_view assetName, std::string_view) override {
        for (const auto& [name, pack] : _packs)
            if (auto asset = pack->asset(assetName))
                return asset;
        throw std::runtime_error("Asset is not present");
    }

private:
    // The transparent comparison lets find take a string_view without making a string.
    std::map<std::string, std::shared_ptr<AssetPack>, std::less<>> _packs;
    std::vector<std::shared_ptr<IAssetPack>> _loading;
};

} // namespace sorbel::fake
