#include "sorbel/assets/PackHold.h"

#include "platform/core/Log.h"

namespace sorbel {
namespace {

using platform::bound;

constexpr platform::Logger logger("PackHold");

} // namespace

void PackHold::load(Answer answer) {
    release();
    try {
        _pack = _assetManager->assetPack(_packName);
    } catch (const std::exception&) {
        logger.warn("Could not load asset pack: {}", _packName);
        answer(nullptr);
        return;
    }
    _answer = std::move(answer);
    _pack->loadingSuccessSignal.add(bound<&PackHold::onLoaded>(this));
    _pack->loadingFailureSignal.add(bound<&PackHold::onFailed>(this));
    _assetManager->enqueuePack(_pack);
}

void PackHold::onLoaded() {
    std::exchange(_answer, {})(_pack.get());
}

void PackHold::onFailed() {
    const Answer answer = std::exchange(_answer, {});
    release();
    answer(nullptr);
}

void PackHold::release() {
    _answer = {};
    if (const auto pack = std::exchange(_pack, nullptr)) {
        pack->loadingSuccessSignal.remove(bound<&PackHold::onLoaded>(this));
        pack->loadingFailureSignal.remove(bound<&PackHold::onFailed>(this));
        pack->release();
    }
}

} // namespace sorbel
