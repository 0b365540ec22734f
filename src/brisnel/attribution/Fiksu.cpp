/*
 * Connects to the Fiksu extension as soon as the player's identity is known, then passes purchases
 * and registrations on to it. The handlers are subscribed at the end of start(), so they run only
 * with an extension that is open, supported and created.
 */
#include "brisnel/attribution/Fiksu.h"

#include "brisnel/common/events/AgeGateEvents.h"
#include "platform/core/Log.h"

namespace brisnel {

Fiksu::Fiksu() {
    _bus->once<TessikIdentitySet>(bound<&Fiksu::start>(this));
}

void Fiksu::start() {
    _service = Extension::open("com.ombrix.fiksu");
    if (!_service || !_service->call("isSupported").boolean())
        return;
    try {
        _service->call("create");
        // The id exists only after TessikIdentitySet, which is why the constructor doesn't do this
        // itself.
        _service->call("setClientId", {_identity->tessikUserId()});
    } catch (const std::exception& error) {
        // Returning here leaves both events without a handler, so nothing is uploaded in this run.
        return logError("Fiksu can't be started: {}", error.what());
    }
    _bus->on(bound<&Fiksu::uploadPurchase>(this));
    _bus->on<PlayerRegistered>(bound<&Fiksu::uploadRegistration>(this));
}

void Fiksu::uploadPurchase(const TrackPurchaseByFiksu& event) {
    _service->call("uploadPurchaseEvent", {event.purchase.price, event.purchase.currency});
}

/// Whoever has been on the first machine has registered before.
void Fiksu::uploadRegistration() {
    if (!_player->firstTimeFlagModel()->hasSeenById("s1g1m1"))
        _service->call("uploadRegistrationEvent");
}

} // namespace brisnel
