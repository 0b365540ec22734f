#include "brisnel/showcase/Gifts.h"

using namespace platform;

namespace brisnel {

void GiftDialog::onInitialize() {
    _message->setTextParameters(record({{"coins", _coins}}));
    bindEvent("Gift_COLLECT", bound<&GiftDialog::close>(this));
}

} // namespace brisnel
