/*
 * Declares a bus listener that begins its work in two steps, first waiting for the identity and
 * then for events to upload.
 */
#pragma once

#include "brisnel/common/events/StoreEvents.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/tessik/TessikIdentity.h"
#include "platform/context/Bus.h"
#include "platform/extension/Extension.h"

namespace brisnel {

/// Tells Fiksu of players who register, and of purchases.
class Fiksu : public Described<Fiksu, Object> {
public:
    Fiksu();

private:
    void start();
    void uploadPurchase(const TrackPurchaseByFiksu& event);
    void uploadRegistration();

    // Null until start() opens it. The upload methods use it unchecked, as they are subscribed
    // only after that.
    std::shared_ptr<Extension> _service;
    Shared<Bus> _bus;
    Shared<TessikIdentity> _identity;
    Shared<PlayerStatsModel> _player;
};

} // namespace brisnel
