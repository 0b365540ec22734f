/*
 * Plays the gift dialog from its intro through an idle state to the outro, and reports the coins
 * before it closes.
 */
#include "brisnel/showcase/Gifts.h"

using namespace platform;

namespace brisnel {

void GiftDialog::onInitialize() {
    _gift->setAsset("gifts", _symbol);
    _message->setTextParameters(record({{"coins", _coins}}));
    bindEvent("collect", bound<&GiftDialog::collect>(this));
    elementAsContainer()->playDisplayState(
        "intro", bound(this, [this] { elementAsContainer()->playDisplayState("idle", {}, -1); }));
}

void GiftDialog::collect() {
    // Unbound first, so pressing again during the outro can't report the same coins twice.
    unbindEvent("collect", bound<&GiftDialog::collect>(this));
    triggerEvent(COLLECT, record({{"coins", _coins}}));
    elementAsContainer()->playDisplayState("outro", bound<&GiftDialog::close>(this));
}

} // namespace brisnel
