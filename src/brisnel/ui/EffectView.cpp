/*
 * Puts a flipbook into a container and plays one animation of it at a chosen speed. An animation
 * that the flipbook doesn't have is passed over.
 */
#include "brisnel/ui/EffectView.h"

#include <algorithm>

namespace brisnel {

EffectView::EffectView(std::shared_ptr<AssetReference> symbol, Play play)
    : Described(symbol->name), _symbol(std::move(symbol)), _play(std::move(play)) {}

void EffectView::onInitialize() {
    if (_isAborted)
        return;
    elementAsContainer()->addChild(*_flipbook);
    start();
}

void EffectView::start() {
    if (_flipbook && _flipbook->hasAnimation(_play.animation))
        _flipbook->startAnimation(_play.animation, _play.times);
}

void EffectView::stop() {
    if (_flipbook)
        _flipbook->stopCurrentAnimation();
}

void EffectView::pause() {
    if (_flipbook)
        _flipbook->pauseCurrentAnimation();
}

void EffectView::onTick(std::uint32_t deltaMs) {
    // A speed of 0 or less freezes the effect. At 0.5, a tick of 33 ms counts as 16, since the
    // fraction is dropped.
    ContainerView::onTick(static_cast<std::uint32_t>(deltaMs * std::max(_play.speed, 0.0)));
    if (!isInitialized())
        return;
    const bool hasEnded = _play.atEnd == AtEnd::dispose && !_flipbook->isPlayingCurrentAnimation();
    if (_isAborted || hasEnded)
        dispose();
}

} // namespace brisnel
