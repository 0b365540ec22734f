/*
 * Lets a caller wait for the end of a load, or go on at once after it.
 */
#include "sorbel/game/ScreenLoader.h"

namespace sorbel {

void ScreenLoader::onLoadComplete(Callback<void()> callback) {
    if (_isLoaded)
        callback();
    else
        _completed.addOnce(std::move(callback));
}

void ScreenLoader::loadComplete() {
    _isLoaded = true;
    _completed.dispatch();
}

} // namespace sorbel
