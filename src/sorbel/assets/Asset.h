#pragma once

#include "platform/core/Signal.h"
#include "sorbel/assets/ResourceLoader.h"
#include "sorbel/core/RetainableObject.h"

#include <string>

namespace sorbel {

class IAssetPack;

enum class AssetState { notReady, loading, ready, failed };

/// One loadable thing: a file of an asset pack, or one that is fetched by itself:
///
///     const auto portrait = create<BitmapAsset>("portrait");
///     portrait->setResourceLoader(create<URLResourceLoader>(address));
///     portrait->assetReadySignal.addOnce(bound<&FriendView::onPortraitLoaded>(this));
///     portrait->retain();
///
/// What it was made from its bytes is there while it is ready.
class Asset : public Described<Asset, RetainableObject> {
public:
    using AssetSignal = Signal<Asset&>;

    explicit Asset(std::string name) : _name(std::move(name)) {}

    /// In a pack, the file's name without its ending.
    const std::string& name() const { return _name; }
    AssetState state() const { return _state; }
    bool isReady() const { return _state == AssetState::ready; }
    /// How many bytes it was made from.
    std::size_t length() const { return _length; }

    void setResourceLoader(std::shared_ptr<ResourceLoader> loader);
    /// The pack that has the asset, and with it the files that belong together.
    void setPack(std::weak_ptr<IAssetPack> pack) { _pack = std::move(pack); }

    /// Begins to load. If it is known already how that went, the signal comes again.
    void retain() override;
    /// Frees what was loaded, whoever else holds the asset, and lets all listeners go. What is shared is held by its
    /// pack.
    void release() override;

    AssetSignal assetReadySignal;
    AssetSignal loadingFailureSignal;
    /// The failure follows.
    AssetSignal loadingTimedOutSignal;

protected:
    /// Makes what the asset is for out of its bytes, on another thread: nothing of the asset is touched. The answer
    /// then puts the result into it. Throws when the bytes are no good.
    virtual std::function<void()> read(std::string bytes) = 0;
    /// What is left to do once the result is in it; afterwards the asset is ready. The bytes can be had again.
    virtual void prepare(const ResourceLoader::Bytes&, const std::function<void()>& onPrepared) { onPrepared(); }
    virtual void clear() = 0;

    /// Another asset of the same pack. Throws when there is none.
    std::shared_ptr<Asset> companion(const std::string& name) const;

private:
    void onLoaded(ResourceLoader::Bytes bytes);
    void onPrepared(int loadNumber);
    void onTimedOut() { loadingTimedOutSignal.dispatch(*this); }
    void fail();

    std::string _name;
    AssetState _state = AssetState::notReady;
    std::size_t _length = 0;
    std::weak_ptr<IAssetPack> _pack;
    std::shared_ptr<ResourceLoader> _loader;
    /// Tells the results of this load from those that come too late.
    int _loadNumber = 0;
};

} // namespace sorbel
