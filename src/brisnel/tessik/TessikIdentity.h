#pragma once

#include "brisnel/common/PersistentKeyStringValue.h"
#include "platform/context/Bus.h"
#include "platform/context/Command.h"
#include "platform/core/Named.h"

namespace brisnel {

/// The identity of the device and of its user is known.
struct TessikIdentitySet : Named<"TessikEvent_IdentitySet"> {};

/// What the maker's services call this device and its user. The server gives both; those of an earlier run are at hand
/// until it has.
class TessikIdentity : public Described<TessikIdentity, Actor> {
public:
    /// Whether it is known in this run.
    bool isSet() const { return !_ombrixDeviceId.empty() && !_tessikUserId.empty(); }
    bool isCached() const { return !cachedOmbrixDeviceId().empty() && !cachedTessikUserId().empty(); }
    const std::string& ombrixDeviceId() const { return _ombrixDeviceId; }
    const std::string& tessikUserId() const { return _tessikUserId; }
    const std::string& cachedOmbrixDeviceId() const { return _ombrixDeviceIdStore.text(); }
    const std::string& cachedTessikUserId() const { return _tessikUserIdStore.text(); }

    void setIdentity(const std::string& ombrixDeviceId, const std::string& tessikUserId);
    /// Takes that of an earlier run. False when there is none.
    bool setCachedIdentityIfAvailable();

private:
    PersistentKeyStringValue _ombrixDeviceIdStore{"OmbrixDeviceId"};
    PersistentKeyStringValue _tessikUserIdStore{"TessikUserId"};
    std::string _ombrixDeviceId;
    std::string _tessikUserId;
};

} // namespace brisnel
