/*
 * Reports when play on a machine starts and ends, with the coins won so far. Entering a machine
 * stores its id, which pausing and resuming the game report as an end and a new start. Spins only
 * change the running total, which goes along with the next report.
 */
#include "brisnel/analytics/MachineAnalytics.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/analytics/AnalyticsEvents.h"
#include "sorbel/game/GameEvents.h"
#include "sorbel/game/MainVitrelSprite.h"

namespace brisnel {

MachineAnalytics::MachineAnalytics() {
    _bus->on(bound<&MachineAnalytics::onMachineEntered>(this));
    _bus->on(bound<&MachineAnalytics::onSpinStarted>(this));
    _bus->on(bound<&MachineAnalytics::onMachineLeft>(this));
    const auto root = Shared<MainVitrelSprite>()->rootView();
    root->bindEvent(GamePaused::TYPE, bound(this, [this] { submit(AnalyticsEvents::SLOT_GAME_END, _machine); }));
    root->bindEvent(GameResumed::TYPE, bound(this, [this] { submit(AnalyticsEvents::SLOT_GAME_START, _machine); }));
}

void MachineAnalytics::onMachineEntered(const MachineEntered& event) {
    _machine = event.machine.modeId;
    submit(AnalyticsEvents::SLOT_GAME_START, _machine);
}

void MachineAnalytics::onSpinStarted(const SpinStarted& event) {
    // The total is net and can be negative: a bet of 100 that wins 250 adds 150. A bet in another
    // currency takes nothing off, though coins it wins still count.
    if (event.cost.awardId == CommonIdentifiers::AWARD_COINS)
        *_coinsWon -= event.cost.bet;
    if (const ActualAward* const coins = event.awards.getAwardSum(CommonIdentifiers::AWARD_COINS))
        *_coinsWon += static_cast<std::int64_t>(coins->delta);
}

/// The next one may have been entered already.
void MachineAnalytics::onMachineLeft(const MachineLeft& event) {
    submit(AnalyticsEvents::SLOT_GAME_END, event.machine.modeId);
    if (_machine == event.machine.modeId)
        _machine.clear();
}

void MachineAnalytics::submit(const char* event, const std::string& machine) {
    // Outside a machine the id is empty, so a pause there reports nothing.
    if (!machine.empty())
        _analytics->submitEventWithPlayer(event,
                                          {{machine, "machine"}, {std::to_string(*_coinsWon), "sessionCurrency"}});
}

} // namespace brisnel
