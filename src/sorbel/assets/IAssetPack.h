#pragma once

#include "sorbel/assets/Asset.h"

#include <string_view>
#include <vector>

namespace sorbel {

enum class AssetPackStatus {
    /// Still to be downloaded.
    remote,
    downloading,
    /// On the disk: its assets are known, but not loaded.
    available,
    loading,
    loaded
};

/// Assets that are loaded and unloaded together. A loaded pack stays so for as long as anyone holds it: see PackHold.
class IAssetPack : public Described<IAssetPack, RetainableObject> {
public:
    using PackSignal = Signal<IAssetPack&>;

    virtual const std::string& name() const = 0;
    virtual AssetPackStatus status() const = 0;
    bool isLoaded() const { return status() == AssetPackStatus::loaded; }

    /// None when the pack has no such asset for the player's language.
    virtual std::shared_ptr<Asset> asset(std::string_view name) = 0;
    /// The asset of that name and kind; none when the pack has no such asset.
    template <class Kind>
    std::shared_ptr<Kind> asset(std::string_view name) {
        return std::dynamic_pointer_cast<Kind>(asset(name));
    }
    virtual const std::vector<std::shared_ptr<Asset>>& assets() const = 0;

    /// Loads the pack, and downloads it before if need be. The asset manager calls it when the pack's turn has come.
    virtual void loadPackage() = 0;
    /// Fetches the pack's files. Goes on trying until that works, and does so now if it would only later.
    virtual void downloadPackage() = 0;
    /// Leaves the network to others until downloadPackage() is called again. Does nothing when somebody waits for the
    /// pack to be loaded.
    virtual void standBack() {}
    /// How much of it is there, up to 1. Never goes back.
    virtual double progress() const = 0;
    /// The bytes of all that is downloaded for it.
    virtual std::uint64_t downloadSize() const = 0;
    /// How many attempts at the download have failed since the last that brought anything.
    virtual int failedDownloads() const = 0;
    /// Whether all of it has come again and again, and was no good. It can't be had before there is a new release, so
    /// only who waits for it goes on trying.
    virtual bool isDamagedAtServer() const { return false; }

    /// The assets have become ready. Comes once a load, before loadingSuccessSignal tells all who asked for the pack.
    PackSignal loadedSignal;
    /// The assets are about to go.
    PackSignal unloadingSignal;
    PackSignal loadingSuccessSignal;
    /// The pack can't be loaded, or what was downloaded can't be stored. It may work another time.
    PackSignal loadingFailureSignal;
    /// The system doesn't let the pack be read now. It is loaded as soon as that works.
    PackSignal heldUpSignal;
    PackSignal downloadingProgressSignal;
    /// An attempt at the download has failed. The next one follows by itself.
    PackSignal downloadFailedSignal;
    /// The pack was downloaded.
    PackSignal signalAvailable;
};

} // namespace sorbel
