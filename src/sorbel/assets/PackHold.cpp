#include "sorbel/assets/PackHold.h"

#include "platform/core/Log.h"

namespace sorbel {
namespace {

using platform::bound;

constexpr platform::Logger logger("PackHold");

} // namespace

void PackHold::load(Answer answer) {
    try {
        _pack = _assetManager->assetPack(_packName);
    } catch (const std::exception&) {
        logger.warn("Could not load asset pack: {}", _packName);
        answer(nullptr);
        return;
    }
    _answer = std::move(answer);
    _loading = shared_from_this();
    _pack->loadingSuccessSignal().add(bound<&PackHold::onLoaded>(this));
    _pack->loadingFailureSignal().add(bound<&PackHold::onFailed>(this));
    if (!_assetManager->enqueuePack(_pack))
        _pack->retain();
}

void PackHold::finish(IAssetPack* loaded) {
    const auto self = std::exchange(_loading, nullptr);
    _pack->loadingSuccessSignal().remove(bound<&PackHold::onLoaded>(this));
    _pack->loadingFailureSignal().remove(bound<&PackHold::onFailed>(this));
    const Answer answer = std::exchange(_answer, {});
    if (answer && answer.isAlive())
        answer(loaded);
    else
        release();
}

void PackHold::release() {
    if (_loading)
        _answer = {};
    else if (_pack)
        std::exchange(_pack, nullptr)->release();
}

} // namespace sorbel
