#pragma once

#include "brisnel/common/PlayersOwn.h"
#include "brisnel/common/analytics/AnalyticsService.h"
#include "brisnel/common/events/MachineEvents.h"
#include "platform/context/Bus.h"
#include "platform/context/Injector.h"

namespace brisnel {

/// Tells when the player begins and ends to play a machine, and what all spins of this run have brought by then. A
/// pause of the game is an end, too.
class MachineAnalytics : public Described<MachineAnalytics, Object> {
public:
    MachineAnalytics();

private:
    void onMachineEntered(const MachineEntered& event);
    void onSpinStarted(const SpinStarted& event);
    void onMachineLeft(const MachineLeft& event);
    void submit(const char* event, const std::string& machine);

    /// Empty while the player is on none.
    std::string _machine;
    /// In hundredths of a coin.
    PlayersOwn<std::int64_t> _coinsWon;
    Shared<Bus> _bus;
    Shared<AnalyticsService> _analytics;
};

} // namespace brisnel
