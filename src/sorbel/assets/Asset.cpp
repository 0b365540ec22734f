/*
 * Takes an asset from its loader's bytes to the ready state. retain() starts the loader,
 * onLoaded() has read() work in the background, and the function that it returns fills the asset
 * before prepare() leads to onPrepared(). Each step compares its load number with the current one,
 * which release() raises.
 */
#include "sorbel/assets/Asset.h"

#include "platform/core/Log.h"
#include "platform/runtime/Loop.h"
#include "sorbel/assets/AssetError.h"
#include "sorbel/assets/IAssetPack.h"

namespace sorbel {
void Asset::setResourceLoader(std::shared_ptr<ResourceLoader> loader) {
    // Has to be set before retain(), which otherwise leaves the asset as it is. Null isn't
    // allowed.
    _loader = std::move(loader);
    _loader->onCompleted = bound<&Asset::onLoaded>(this);
    _loader->onFailed = bound<&Asset::fail>(this);
    _loader->onTimedOut = bound<&Asset::onTimedOut>(this);
}

std::shared_ptr<Asset> Asset::companion(const std::string& name) const {
    const auto pack = _pack.lock();
    if (auto asset = pack ? pack->asset(name) : nullptr)
        return asset;
    throw AssetError::notInPack(name, pack ? pack->name() : "");
}

void Asset::retain() {
    RetainableObject::retain();
    if (_state == AssetState::ready) {
        assetReadySignal.dispatch(*this);
    } else if (_state == AssetState::failed) {
        // A failed asset isn't loaded again here; release() has to reset it first.
        loadingFailureSignal.dispatch(*this);
    } else if (_state == AssetState::notReady && _loader) {
        _state = AssetState::loading;
        _loader->load();
    }
}

void Asset::onLoaded(ResourceLoader::Bytes bytes) {
    // Keeps the asset alive until the background work is done, even if everybody else lets go of
    // it.
    const auto self = sharedFrom(this);
    Loop::current().background([self, bytes = std::move(bytes), number = _loadNumber]() -> std::function<void()> {
        try {
            std::string all = bytes();
            const std::size_t length = all.size();
            return [self, bytes, number, length, fill = self->read(std::move(all))] {
                // Released during load 0, the asset counts 1; the answer for 0 is then dropped,
                // even if a new load is running.
                if (number != self->_loadNumber)
                    return;
                fill();
                self->_length = length;
                self->prepare(bytes, [self, number] { self->onPrepared(number); });
            };
        } catch (const std::exception& error) {
            return [self, number, message = std::string(error.what())] {
                if (number != self->_loadNumber)
                    return;
                logError("{}: {}", self->name(), message);
                self->fail();
            };
        }
    });
}

void Asset::onPrepared(int loadNumber) {
    if (loadNumber != _loadNumber)
        return;
    _state = AssetState::ready;
    assetReadySignal.dispatch(*this);
}

void Asset::fail() {
    // A failure that comes after release(), or once the asset is ready, changes nothing.
    if (_state != AssetState::loading)
        return;
    _state = AssetState::failed;
    loadingFailureSignal.dispatch(*this);
}

void Asset::release() {
    RetainableObject::release();
    if (_loader)
        _loader->stop();
    ++_loadNumber;
    _state = AssetState::notReady;
    clear();
    assetReadySignal.removeAll();
    loadingFailureSignal.removeAll();
    loadingTimedOutSignal.removeAll();
}

} // namespace sorbel
