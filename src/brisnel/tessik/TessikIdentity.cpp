/*
 * Keeps the identity in memory and in the persistent store alike, whether the server has just
 * given it or an earlier run left it.
 */
#include "brisnel/tessik/TessikIdentity.h"

namespace brisnel {

void TessikIdentity::setIdentity(const std::string& ombrixDeviceId, const std::string& tessikUserId) {
    _ombrixDeviceId = ombrixDeviceId;
    _tessikUserId = tessikUserId;
    _ombrixDeviceIdStore.setValue(ombrixDeviceId);
    _tessikUserIdStore.setValue(tessikUserId);
    // Told last, so that a listener finds both ids in place.
    bus().tell(TessikIdentitySet{});
}

bool TessikIdentity::setCachedIdentityIfAvailable() {
    if (!isCached())
        return false;
    setIdentity(cachedOmbrixDeviceId(), cachedTessikUserId());
    return true;
}

} // namespace brisnel
