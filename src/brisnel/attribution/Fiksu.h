#pragma once

#include "brisnel/common/events/StoreEvents.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/tessik/TessikIdentity.h"
#include "platform/context/Bus.h"
#include "platform/extension/Extension.h"

namespace brisnel {

/// Tells Fiksu of players who register, and of purchases.
class Fiksu : public platform::Described<Fiksu, platform::Object> {
public:
    Fiksu();

private:
    void start();
    void uploadPurchase(const TrackPurchaseByFiksu& event);
    void uploadRegistration();

    std::shared_ptr<platform::Extension> _service;
    platform::Shared<platform::Bus> _bus;
    platform::Shared<TessikIdentity> _identity;
    platform::Shared<PlayerStatsModel> _player;
};

} // namespace brisnel
