/*
 * Loads portraits and tells those who wait when one is there. whenReady begins the wish, which
 * runs load; success grants the wish and calls the waiting ones, failure refuses it and leaves
 * them waiting. The cache lets all who show the same id share one loader.
 */
#include "brisnel/pictures/ProfilePicLoader.h"

#include "platform/core/Log.h"
#include "platform/display/Image.h"
#include "sorbel/assets/URLResourceLoader.h"
#include "sorbel/display/element/VitrelDisplayElement.h"

namespace brisnel {

FacebookProfilePicLoader::FacebookProfilePicLoader(const std::string& address) : _image(create<BitmapAsset>(address)) {
    // In bytes. No portrait comes near it.
    constexpr double largestPicture = 512 * 1024;
    _image->setResourceLoader(create<URLResourceLoader>(address, URLResourceLoader::defaultTimeout, largestPicture));
}

void FacebookProfilePicLoader::whenReady(const View& view, const std::shared_ptr<FacebookProfilePicLoader>& wanted,
                                         const Callback<void()>& callback) {
    // `view` and `wanted` are kept by reference, so both must outlive the wait or end with the
    // callback, which is why isAlive is asked first. Comparing `wanted` this late notices a change
    // of picture.
    const auto callIfWanted = [this, &view, &wanted, callback] {
        if (callback.isAlive() && !view.isDisposed() && wanted.get() == this)
            callback();
    };
    if (_image->isReady())
        return callIfWanted();
    _ready.addOnce(callIfWanted);
    _wish->begin();
}

void FacebookProfilePicLoader::load() {
    // What has failed before begins anew, and nobody hears of it any more.
    _image->release();
    // The listeners are added before retain, so that a result which comes at once isn't missed.
    _image->assetReadySignal.addOnce(bound(this, [this] {
        _wish->granted();
        _ready.dispatch();
    }));
    _image->loadingFailureSignal.addOnce(bound(this, [this] {
        logWarn("Failed to load image: {}", _image->name());
        _wish->refused();
    }));
    _image->retain();
}

std::shared_ptr<IDisplayElement> FacebookProfilePicLoader::createDisplayElement(double side) const {
    auto picture = create<VitrelDisplayElement>(create<Image>(_image->texture()));
    picture->setWidth(side);
    picture->setHeight(side);
    picture->setX(-side / 2);
    picture->setY(-side / 2);
    return picture;
}

std::shared_ptr<FacebookProfilePicLoader> ProfilePicLoaderCache::getLoaderForFacebookId(const std::string& id) {
    // The map holds only weak pointers: an entry whose loader is gone stays, and is filled anew
    // here.
    std::weak_ptr<FacebookProfilePicLoader>& known = _loaders[id];
    auto loader = known.lock();
    if (!loader)
        known = loader = create<FacebookProfilePicLoader>(_build->facebookPictureUrl(id));
    return loader;
}

} // namespace brisnel
