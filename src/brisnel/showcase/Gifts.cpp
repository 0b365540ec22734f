#include "brisnel/showcase/Gifts.h"

using namespace platform;

namespace brisnel {

void GiftDialog::onInitialize() {
    _gift->setAsset("gifts", _giftSymbol);
    _message->setTextParameters(record({{"coins", _coins}}));
    bindEvent("Gift_COLLECT", bound<&GiftDialog::leave>(this));
    elementAsContainer()->playDisplayState("intro", bound<&GiftDialog::wait>(this));
}

void GiftDialog::wait() {
    elementAsContainer()->playDisplayState("idle", {}, -1);
}

void GiftDialog::leave() {
    unbindEvent("Gift_COLLECT", bound<&GiftDialog::leave>(this));
    elementAsContainer()->playDisplayState("outro", bound<&GiftDialog::close>(this));
}

} // namespace brisnel
