/*
 * Empties the waiting list from its end, disposing of each texture first.
 */
#include "sorbel/assets/TextureDisposer.h"

namespace sorbel {

void TextureDisposer::startDisposer() {
    while (!_waiting.empty()) {
        _waiting.back()->dispose();
        _waiting.pop_back();
    }
}

} // namespace sorbel
