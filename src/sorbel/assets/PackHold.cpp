/*
 * Loads a pack for one user and pairs that with a single release. load() gives up any earlier hold
 * first, then either answers at once for a pack that is loaded or listens for the result of
 * queueing it. Both listeners take _answer out before calling it, so it is called once and may
 * itself call load() or release().
 */
#include "sorbel/assets/PackHold.h"

#include "platform/core/Log.h"
#include "platform/runtime/Loop.h"

namespace sorbel {
namespace {

/// An error of this user is not to keep others from their packs.
void tell(const PackHold::Answer& answer, IAssetPack* pack) {
    Loop::current().guard([&] { answer(pack); });
}

} // namespace

void PackHold::load(Answer answer) {
    release();
    try {
        _pack = _assetManager->assetPack(_packName);
    } catch (const std::exception&) {
        logWarn("Could not load asset pack: {}", _packName);
        answer(nullptr);
        return;
    }
    if (_pack->isLoaded()) {
        // Others may be waiting for their packs.
        _pack->retain();
        answer(_pack.get());
        return;
    }
    _answer = std::move(answer);
    // Listening comes before queueing, so a result raised inside enqueuePack() is heard too.
    _pack->loadingSuccessSignal.add(bound<&PackHold::onLoaded>(this));
    _pack->loadingFailureSignal.add(bound<&PackHold::onFailed>(this));
    _assetManager->enqueuePack(_pack);
}

void PackHold::onLoaded() {
    tell(std::exchange(_answer, {}), _pack.get());
}

void PackHold::onFailed() {
    const Answer answer = std::exchange(_answer, {});
    // Released before the answer, so that a new load() begun there isn't undone afterwards.
    release();
    tell(answer, nullptr);
}

void PackHold::release() {
    _answer = {};
    // With _pack emptied first, a second call finds nothing to give back.
    if (const auto pack = std::exchange(_pack, nullptr)) {
        pack->loadingSuccessSignal.remove(bound<&PackHold::onLoaded>(this));
        pack->loadingFailureSignal.remove(bound<&PackHold::onFailed>(this));
        pack->release();
    }
}

} // namespace sorbel
