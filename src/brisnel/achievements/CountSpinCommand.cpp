#include "brisnel/achievements/CountSpinCommand.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/events/AchievementEvents.h"

namespace brisnel {

void CountSpinCommand::execute() {
    const auto count = [this](const char* what) {
        bus().dispatchEvent(sorbel::EventOf(TriggerAchievementCategory{what}));
    };
    if (_spin.awards.getAwardSum(CommonIdentifiers::AWARD_COINS) && !_spin.isBonusPending &&
        !_spin.machine.isFreeSpins())
        count("spinAndWin");
    count("spin");
}

} // namespace brisnel
